import { NgTemplateOutlet } from '@angular/common';
import { Component, type OnInit, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { ClientInfo, UserPic } from '@app/core/customer/user-data.types';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { hyphenated } from '@app/core/utils/words';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { ActionSheetController } from '@app/core/navigation/overlay-controllers';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { presence } from '@app/shared/components/page/inputs';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { AvatarChange } from './avatar-change.component';

type Source = 'camera' | 'gallery';

/** The customer chose no picture: nothing to complain about. */
const changedHisMind = /No Image Selected|has no access to assets|cancel/i;

/** The customer's picture and name. Before the sign-in (`pinMode`) it shows what the phone remembers. */
@Component({
  selector: 'app-avatar-block',
  imports: [NgTemplateOutlet, SvgIconComponent],
  templateUrl: './avatar-block.component.html',
  styleUrl: './avatar-block.component.css',
  host: { '[class.pin]': 'pinMode()', '[class.dark]': 'darkText()' },
})
export class AvatarBlockComponent implements OnInit {
  readonly #actionSheets = inject(ActionSheetController);
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #userData = inject(UserDataService);

  readonly darkText = input(false, { transform: presence });
  readonly pinMode = input(false, { transform: presence });
  readonly addPhotoButton = input(false, { transform: presence });

  protected readonly hyphenated = hyphenated;
  protected readonly client = signal<ClientInfo>({});
  protected readonly userPic = signal<string | undefined>(undefined);
  /** The bank keeps no pictures. */
  protected readonly restError = signal(false);

  constructor() {
    this.#userData.avatarChange$.pipe(takeUntilDestroyed()).subscribe(({ imageSrc }) => this.userPic.set(imageSrc));
  }

  ngOnInit(): void {
    void this.#load().catch(() => undefined);
  }

  protected readonly tap = oneAtATime(async () => {
    if (this.restError()) return;
    if (!this.userPic()) {
      await this.chooseSource();
      return;
    }
    const { AvatarChangeComponent } = await import('./avatar-change.component');
    const choice = await this.#modals.showModal<AvatarChange>(AvatarChangeComponent, { userPic: this.userPic() });
    if (choice?.new) await this.chooseSource();
    if (choice?.remove) await this.#loader.during(this.#userData.removePic());
  });

  protected readonly chooseSource = oneAtATime(async () => {
    const sheet = await this.#actionSheets.create({
      header: 'Изображение',
      buttons: [
        { text: 'Сделать фото', handler: () => void this.#upload('camera') },
        { text: 'Выбрать из галереи', handler: () => void this.#upload('gallery') },
        { text: 'Отмена', role: 'cancel' },
      ],
    });
    await sheet.present();
  });

  async #load(): Promise<void> {
    const data = this.#userData;
    const client = await (this.pinMode() ? data.getClientInfoFromStorageOrCache() : data.getClientInfo());
    this.client.set(client ?? {});
    this.#take(await data.getUserPicFromStorageOrCache());
    if (!this.pinMode()) this.#take(await data.getUserPic(client.id, true));
  }

  #take({ imageSrc, restError }: UserPic): void {
    if (imageSrc) this.userPic.set(imageSrc);
    if (restError) this.restError.set(true);
  }

  async #upload(source: Source): Promise<void> {
    await this.#loader.during(this.#takePicture(source)).catch(async (error: unknown) => {
      if (changedHisMind.test(String((error as Error | null)?.message ?? error))) return;
      await this.#alerts.showAlert({
        header: 'Ошибка',
        subHeader: 'Вы не разрешили приложению доступ к фото',
        buttons: [okCyrillicSmall],
      });
    });
  }

  async #takePicture(source: Source): Promise<void> {
    const [{ camera }, { fromBase64 }] = await Promise.all([
      import('@app/platform/camera'),
      import('@app/platform/base64'),
    ]);
    const form = new FormData();
    form.append('file', fromBase64(await camera.picture(source), 'image/jpeg'), 'file.jpeg');
    const picture = await this.#userData.uploadUserPic(form).catch((): UserPic => ({}));
    this.#take(picture);
    if (picture.imageSrc) this.#userData.avatarChange$.next(picture);
  }
}
