import { Component, inject, input } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';

/** What the customer wants done with his picture; nothing when he left it as it is. */
export interface AvatarChange {
  new?: true;
  remove?: true;
}

@Component({
  selector: 'app-avatar-change',
  imports: [ButtonComponent],
  template: `
    <section>
      <img [src]="userPic()" alt="" />
      <app-button shadow (buttonClicked)="close({ new: true })">Загрузить новую</app-button>
      <app-button shadow type="white" (buttonClicked)="close({ remove: true })">Удалить</app-button>
      <app-button shadow type="white" (buttonClicked)="close()">Отмена</app-button>
    </section>
  `,
  styles: `
    section {
      position: absolute;
      inset: auto 0 0;
      display: grid;
      gap: 16px;
      max-height: 100%;
      padding: 24px 16px 16px;
      overflow: auto;
      border-radius: var(--app-radius-l) var(--app-radius-l) 0 0;
      background: var(--app-paper);
      box-shadow: var(--app-shadow-float);
    }

    img {
      width: 100%;
      aspect-ratio: 1;
      border-radius: var(--app-radius-m);
      object-fit: cover;
    }
  `,
})
export class AvatarChangeComponent {
  readonly #modalController = inject(ModalController);

  readonly userPic = input<string>();

  protected close(choice?: AvatarChange): void {
    void this.#modalController.dismiss(choice);
  }
}
