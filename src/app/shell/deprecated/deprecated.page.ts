import { Component, inject } from '@angular/core';
import type { VersionCheckResult } from '@app/core/app/device.service';
import { CmsService } from '@app/core/content/cms.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { openOutside } from '@app/platform/browser';
import { BasePage } from '@app/shared/components/page/base-page';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { CanopyComponent } from '../login/canopy.component';
import { LogoComponent } from '../login/logo.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    deprecated: Pick<VersionCheckResult, 'os'>;
  }
}

/** The bank no longer serves this version: the store is the only way on. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'deprecated',
  imports: [ButtonComponent, CanopyComponent, LogoComponent, PageComponent],
  template: `
    <app-page withoutHeader noScroll>
      <app-canopy />
      <main>
        <app-logo />
        <h1>Для продолжения работы необходимо обновить мобильное приложение</h1>
        <app-button type="white" (buttonClicked)="goApp()">Обновить</app-button>
      </main>
    </app-page>
  `,
  styles: `
    main {
      display: grid;
      gap: 32px;
      align-content: center;
      justify-items: center;
      height: 100%;
      padding: 0 24px;
      color: #fff;
      text-align: center;
    }
    h1 {
      margin: 0;
      font: var(--app-type-section);
      text-wrap: balance;
    }
    app-button {
      width: 100%;
    }
  `,
})
export class DeprecatedPage extends BasePage {
  readonly #cms = inject(CmsService);
  readonly #os = inject(NavigationService).state<'deprecated'>()?.os;

  async goApp(): Promise<void> {
    const links = await this.#cms.getCollection('appLinks', true);
    const url = links.find(({ fieldName }) => fieldName && fieldName === this.#os)?.url;
    if (url) await openOutside(url);
  }
}
