import { booleanAttribute, Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { unbrokenNumbers } from '@app/core/utils/text';
import type { AgreeSettings } from '@app/core/settings/doc-setting.types';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import type { ButtonType } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { PlaceholderLoadingComponent } from '@app/shared/components/placeholder-loading/placeholder-loading.component';
import type { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import { SbpAgreementCheckboxComponent } from './sbp-agreement-checkbox.component';

/**
 * The body of a form of fast payments: the screen's own fields, the bank's tariffs and rules, the agreement, the buttons.
 * Whoever has yet to join can't go on. What is marked `bottomContent` stands above the buttons.
 */
@Component({
  selector: 'app-sbp-form',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    LoadAgainComponent,
    PlaceholderLoadingComponent,
    SbpAgreementCheckboxComponent,
  ],
  template: `
    @if (loading().failed()) {
      <app-load-again (again)="loading().load()" />
    } @else if (agreement()?.failed()) {
      <app-load-again (again)="agreement()?.check()" />
    } @else if (!shown()) {
      <app-placeholder-loading [fields]="placeholder()" />
    }
    <!-- Created at once, so that the agreement is asked for together with everything else. -->
    <app-button-block
      height100
      footerShadow
      [hidden]="!shown()"
      [buttonText]="buttonText()"
      [buttonDisabled]="buttonDisabled() || !(agreed() || withoutAgreement())"
      [buttonDisplay]="!!buttonText()"
      [button2Text]="button2Text()"
      [button2Type]="button2Type()"
      [button2Disabled]="button2Disabled()"
      [button2Display]="!!button2Text()"
      (buttonClicked)="buttonClicked.emit()"
      (button2Clicked)="button2Clicked.emit()"
    >
      <ng-content />
      <div bottomContent class="terms">
        <div class="consent">
          @if (tariffUrl(); as url) {
            <button type="button" (click)="goUrl(url)">Тарифы банка</button>
          }
          @if (formGroup(); as form) {
            <app-agree-rules
              [formGroup]="form"
              [docSettings]="docSettings()"
              [agreeSettings]="agreeSettings()"
              [grayMode]="grayMode()"
            />
          }
          <!-- Created anew when the screen is loaded again, so that one tap retries both. -->
          @if (!withoutAgreement() && !loading().failed()) {
            <app-sbp-agreement-checkbox
              [failsInSilence]="!loading().raisesAlert()"
              (loaded)="known.set(true)"
              (submitEnabled)="agreed.set($event)"
            />
          }
        </div>
        <ng-content select="[bottomContent]" />
        @if (brokenLimits(); as limits) {
          <p role="alert">{{ unbroken(limits) }}</p>
        }
      </div>
    </app-button-block>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    /* over a sheet everything scrolls together */
    :host-context(.with-sheet) {
      height: auto;
      min-height: 100%;
      display: grid;
    }
    :host-context(.with-sheet) app-button-block {
      height: auto;
    }
    /* in large text on a small phone the consent scrolls: the total below it stays in sight, and the form has room */
    .terms {
      display: flex;
      flex-direction: column;
      max-height: 50vh;
      overflow: hidden auto;
    }
    .consent {
      display: grid;
      gap: 8px;
      max-height: 40vh;
      padding: 12px 16px 4px;
      overflow: hidden auto;
    }
    button {
      justify-self: start;
      min-height: 44px;
      margin-top: -8px;
      padding: 0;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
      cursor: pointer;
    }
    .consent > :empty,
    .consent:not(:has(> :not(:empty))) {
      display: none;
    }
    p {
      margin: 0;
      padding: 12px 16px 0;
      color: var(--app-red);
      font: var(--app-type-note);
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class SbpFormComponent {
  readonly #sbp = inject(SbpService);

  readonly loading = input.required<ScreenLoading>();
  /** What the grey shapes stand for. */
  readonly placeholder = input<readonly string[]>(['slider', 'input', 'input', 'input']);
  /** With a control "agreeRules"; and where the rules stand. */
  readonly formGroup = input<FormGroup>();
  readonly docSettings = input<readonly DocSetting[]>();
  readonly agreeSettings = input<AgreeSettings>();
  readonly grayMode = input(false, { transform: booleanAttribute });
  readonly tariffUrl = input<string>();
  /** For screens that only customers who have joined can reach. */
  readonly withoutAgreement = input(false, { transform: booleanAttribute });

  /** The limits that a field doesn't keep: the editor's hint is not in sight here. */
  readonly brokenLimits = input<string>();
  readonly buttonText = input('');
  readonly buttonDisabled = input(false, { transform: booleanAttribute });
  readonly button2Text = input('');
  readonly button2Type = input<ButtonType>('primary-outline');
  readonly button2Disabled = input(false, { transform: booleanAttribute });

  readonly buttonClicked = output<void>();
  readonly button2Clicked = output<void>();

  protected readonly agreement = viewChild(SbpAgreementCheckboxComponent);
  protected readonly unbroken = unbrokenNumbers;
  protected readonly known = signal(false);
  protected readonly agreed = signal(false);
  protected readonly shown = computed(
    () =>
      this.loading().state() === 'ready' && (this.withoutAgreement() || (this.known() && !this.agreement()?.failed())),
  );

  protected goUrl(url: string): void {
    this.#sbp.goUrl(url);
  }
}
