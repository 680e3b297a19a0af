import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { TabState } from '@app/core/navigation/page-states';
import { keyboard } from '@app/platform/keyboard';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { ChatComponent } from './chat.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    chat: { readonly refText: string } | TabState | undefined;
  }
}

@Component({
  selector: 'page-chat',
  imports: [ChatComponent, PageComponent],
  template: `
    <app-page
      title="Переписка с банком"
      headerBg
      noScroll
      [customBackBtnFunction]="back"
      [iconBtns]="['hidekeyboard']"
      [tabBar]="tabBarConfig"
      (iconClicked)="hideKeyboard()"
    >
      <app-chat [refText]="refText" (closed)="leave()" />
    </app-page>
  `,
})
export class ChatPage {
  readonly #navigation = inject(NavigationService);
  readonly #state = this.#navigation.state<'chat'>();

  protected readonly tabBarConfig: TabBarConfig = { active: 'chat', tabBar: 'main' };
  /** The beginning of a message, prepared by another page. */
  protected readonly refText = this.#state && 'refText' in this.#state ? this.#state.refText : undefined;

  readonly back = (): unknown =>
    this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });

  protected hideKeyboard(): void {
    void keyboard.hide();
  }

  protected async leave(): Promise<void> {
    if (!(await this.#navigation.back())) this.back();
  }
}
