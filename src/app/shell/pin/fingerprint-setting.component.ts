import { Component, computed, input, output } from '@angular/core';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

const invitations: Record<string, string> = {
  face: 'Подключите авторизацию по Face ID,',
  touch: 'Подключите авторизацию по Touch ID,',
  finger: 'Подключите авторизацию по отпечатку,',
  biometric: 'Подключите авторизацию по биометрии,',
};

/** Offers to sign in by fingerprint or face from now on. */
@Component({
  selector: 'app-fingerprint-setting',
  imports: [ButtonComponent, SvgIconComponent],
  template: `
    <p>{{ invitation() }}<br />чтобы не вводить код доступа в дальнейшем</p>
    <button type="button" aria-hidden="true" tabindex="-1" (click)="clickFingeprint()">
      <app-svg-icon [icon]="type() === 'face' ? 'faceid' : 'fingerprint'" />
    </button>
    <div class="actions">
      <app-button shadow (buttonClicked)="clickFingeprint()">Подключить</app-button>
      <app-button type="primary-outline" (buttonClicked)="clickCancel()">Пропустить</app-button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: 8px;
      align-items: center;
      min-height: 0;
      padding: 32px 16px 16px;
      text-align: center;
    }

    /* In a low window with large text it scrolls: both answers must stand in view. */
    p {
      margin: 0;
      overflow: hidden auto;
      color: var(--app-ink-2);
      font: var(--app-type-body);
      text-wrap: balance;
    }

    button {
      --icon-size: 100%;
      display: grid;
      flex: 0 999 128px;
      grid-template: 100% / 100%;
      place-items: center;
      aspect-ratio: 1;
      min-height: 0;
      margin: auto;
      padding: 0;
      border-radius: 50%;
      background: var(--app-green-tint);
      color: var(--app-green);
    }

    app-svg-icon {
      width: 50%;
      height: 50%;
    }

    .actions {
      display: grid;
      flex: none;
      gap: 16px;
      width: 100%;
    }

    @container (height < 480px) {
      button {
        display: none;
      }

      .actions {
        margin-top: auto;
      }
    }
  `,
})
export class FingerprintSettingComponent {
  readonly type = input<string>();

  readonly fingerprint = output<void>();
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly cancel = output<void>();

  protected readonly invitation = computed(() => invitations[this.type() ?? '']);

  constructor() {
    // Its buttons may stand where the last digit was.
    somethingCame();
    void readStep();
  }

  clickFingeprint(): void {
    this.fingerprint.emit();
  }

  clickCancel(): void {
    this.cancel.emit();
  }
}
