import { Component, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { filter, firstValueFrom } from 'rxjs';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { LocalStore } from '@app/core/storage/local-store.service';
import { LocalStorageKeys } from '@app/core/storage/storage.types';
import { MapService } from '@app/info/map.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/url-change': undefined;
  }
}

/** For testers: changes the bank's address. */
@Component({
  selector: 'page-api-url-change',
  imports: [ButtonBlockComponent, FormInputComponent, PageComponent, ReactiveFormsModule],
  template: `
    <app-page title="Сменить адрес сервера" backBtn noScroll>
      <app-button-block buttonText="ЗАПУСТИТЬ" height100 (buttonClicked)="start()">
        <app-form-input label="Введите адрес сервера" [formControl]="url" />
        @for (address of list(); track address) {
          <button type="button" (click)="setItem(address)">{{ address }}</button>
        }
      </app-button-block>
    </app-page>
  `,
  styles: `
    app-form-input {
      margin: 16px;
    }
    button {
      display: block;
      overflow: hidden;
      width: 100%;
      min-height: 56px;
      padding: 0 16px;
      border-bottom: 1px solid var(--app-line);
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
      text-align: start;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class ApiUrlChangePage extends BasePage {
  readonly #addresses = inject(ApiUrlService);
  readonly #map = inject(MapService);
  readonly #navigation = inject(NavigationService);
  readonly #push = inject(PushNotificationsService);
  readonly #store = inject(LocalStore);

  protected readonly url = new FormControl('', { nonNullable: true });
  /** Every address that was ever applied. */
  protected readonly list = signal<readonly string[]>([]);

  constructor() {
    super();
    void this.#load();
  }

  protected setItem(address: string): void {
    this.url.setValue(address);
  }

  protected async start(): Promise<void> {
    const address = this.url.value.trim();
    if (!address.includes('http')) return;
    if (!this.list().includes(address)) {
      this.list.update((before) => [...before, address]);
      await this.#store.set(LocalStorageKeys.apiUrlList, this.list()).catch(() => undefined);
    }
    this.#addresses.setApiUrl(address);
    void this.#push.changeServer(address);
    this.#map.clearMapCache();
    await this.#navigation.back();
  }

  async #load(): Promise<void> {
    const stored = await this.#store.get(LocalStorageKeys.apiUrlList);
    if (Array.isArray(stored) && stored.length) this.list.set(stored as string[]);
    else this.list.set([await firstValueFrom(this.#addresses.getApiUrl().pipe(filter(Boolean)))]);
  }
}
