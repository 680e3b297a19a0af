import { Component } from '@angular/core';
import { LogoComponent } from '../login/logo.component';

/** Frame of every step: the bank's logo, the step's content, its button at the bottom. */
@Component({
  selector: 'app-registration-page',
  imports: [LogoComponent],
  template: `
    <app-logo />
    <div class="content"><ng-content /></div>
    <footer><ng-content select="app-button" /></footer>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 100%;
    }

    app-logo {
      flex: none;
      margin: 24px auto;
      color: var(--app-green);
    }

    .content {
      flex: 1;
    }

    footer {
      padding: 16px;
    }

    footer:empty {
      display: none;
    }
  `,
})
export class RegistrationPageComponent {}
