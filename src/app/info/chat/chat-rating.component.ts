import { Component, inject, signal } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** Closes with the number of stars; with nothing when the customer gives none. */
@Component({
  selector: 'app-chat-rating',
  imports: [ButtonComponent, ModalComponent, SvgIconComponent],
  template: `
    <app-modal alert containerFlex (close)="close()">
      <h2>Пожалуйста, оцените качество консультации</h2>
      <div class="stars" role="radiogroup" aria-label="Оценка">
        @for (star of [1, 2, 3, 4, 5]; track star) {
          <button
            type="button"
            role="radio"
            [class.chosen]="star <= (rating() ?? 0)"
            [attr.aria-checked]="star === rating()"
            [attr.aria-label]="star"
            (click)="choseRating(star)"
          >
            <app-svg-icon icon="star" />
          </button>
        }
      </div>
      <div class="buttons">
        <app-button type="white" shadow noBottomMode (buttonClicked)="close()">Отмена</app-button>
        <app-button shadow noBottomMode (buttonClicked)="sendRating()">Отправить</app-button>
      </div>
    </app-modal>
  `,
  styles: `
    h2 {
      margin: 24px 16px 20px;
      font: var(--app-type-section);
      text-align: center;
      text-wrap: balance;
    }
    .stars {
      display: flex;
      justify-content: center;
      margin: 0 16px 24px;
    }
    .stars button {
      --icon-size: 32px;

      display: grid;
      place-items: center;
      flex: 0 1 52px;
      height: 52px;
      padding: 0;
      background: none;
      color: var(--app-ink-3);
    }
    .stars .chosen {
      color: var(--app-green);
    }
    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: 0 12px;
      padding: 0 16px 4px;
    }
    app-button {
      flex: 1;
    }
  `,
})
export class ChatRatingComponent {
  readonly #modalController = inject(ModalController);

  protected readonly rating = signal<number | undefined>(undefined);

  protected choseRating(rating: number): void {
    this.rating.set(rating);
  }

  protected sendRating(): void {
    void this.#modalController.dismiss(this.rating());
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
