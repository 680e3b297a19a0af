import { Camera, CameraResultType, CameraSource } from '@capacitor/camera';

export const camera = {
  /** Whether the app may use it. Asks the customer, unless he has decided. */
  async ask(): Promise<boolean> {
    const { camera } = await Camera.requestPermissions({ permissions: ['camera'] });
    // Android will ask once more after the first refusal.
    return camera !== 'denied' && camera !== 'prompt-with-rationale';
  },

  /** A picture for the profile as Base64 JPEG. Fails, too, when the customer chose none. */
  async picture(from: 'camera' | 'gallery'): Promise<string> {
    const photo = await Camera.getPhoto({
      source: from === 'camera' ? CameraSource.Camera : CameraSource.Photos,
      resultType: CameraResultType.Base64,
      quality: 75,
      width: 400,
      height: 400,
      correctOrientation: true,
      saveToGallery: false,
      webUseInput: true,
    });
    return photo.base64String ?? '';
  },
};
