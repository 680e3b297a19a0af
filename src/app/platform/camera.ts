import { Camera, CameraResultType, CameraSource } from '@capacitor/camera';

export const camera = {
  /** Asks the customer whether the app may use it, unless he has decided. Fails when he refuses. */
  async ask(): Promise<void> {
    const { camera } = await Camera.requestPermissions({ permissions: ['camera'] });
    // Android will ask once more after the first refusal.
    if (camera === 'denied' || camera === 'prompt-with-rationale') throw new Error('The camera is refused');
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
