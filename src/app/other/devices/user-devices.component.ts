import { Component, computed, inject, signal } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { deviceIsNotRegistered } from '@app/core/api/silent-errors';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { TrustedDevice } from '@app/core/customer/user-data.types';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { readStep } from '@app/core/navigation/headings';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { folded } from '@app/core/utils/text';
import { getRecords } from '@app/core/utils/values';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { ShortDatePipe } from '@app/shared/pipes/short-date.pipe';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/user-devices': undefined;
  }
}

/** The phones that know the customer's PIN. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'user-devices',
  imports: [
    ButtonComponent,
    FormCheckboxComponent,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadAgainComponent,
    PageComponent,
    SvgIconComponent,
    ShortDatePipe,
  ],
  templateUrl: './user-devices.component.html',
  styleUrl: './user-devices.component.css',
})
export class UserDevicesComponent extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #userData = inject(UserDataService);

  protected readonly userDevices = signal<readonly TrustedDevice[] | undefined>(undefined);
  protected readonly failed = signal(false);
  readonly #searchDevicesValue = signal('');
  protected readonly filteredUserDevices = computed(() => {
    const wanted = folded(this.#searchDevicesValue());
    return (this.userDevices() ?? []).filter(({ name }) => folded(name).includes(wanted));
  });
  protected readonly selected = signal<ReadonlySet<string>>(new Set());
  /** For screen readers: what was removed. */
  protected readonly told = signal('');

  /** Whether the header's button selects all next, or clears the selection. */
  #selectsAll = true;

  constructor() {
    super();
    void this.getDevices();
  }

  async getDevices(): Promise<void> {
    this.failed.set(false);
    try {
      const { deviceList } = await this.#here(this.#loader.during(this.#userData.getDevices()));
      const devices = getRecords(deviceList);
      this.userDevices.set(devices);
      this.selected.update((before) => new Set(devices.map(({ id }) => id).filter((id) => before.has(id))));
    } catch (error) {
      if (!this.userDevices()) this.failed.set(true);
      await this.#errorHandler(error);
    }
  }

  protected search(text: string): void {
    this.#searchDevicesValue.set(text);
  }

  protected selectDevice(id: string, ticked: boolean): void {
    // The button that deletes comes over the last devices.
    if (!this.selected().size) somethingCame();
    const selected = new Set(this.selected());
    if (ticked) selected.add(id);
    else selected.delete(id);
    this.selected.set(selected);
  }

  protected selectAllDevices(): void {
    this.selected.set(new Set(this.#selectsAll ? this.filteredUserDevices().map(({ id }) => id) : []));
    this.#selectsAll = !this.#selectsAll;
  }

  protected deviceInfo(device: TrustedDevice): void {
    void this.#navigation.forward('other/user-device-info', { device });
  }

  protected deleteDevice(id: string): Promise<void> {
    return this.#delete([id], () => this.#userData.deleteDevice(id));
  }

  protected deleteDevices(): Promise<void> {
    const ids = [...this.selected()];
    return this.#delete(ids, async () => {
      await this.#userData.deleteDevices(ids.map((id) => ({ id })));
      this.selected.set(new Set());
    });
  }

  async #delete(ids: readonly string[], remove: () => Promise<unknown>): Promise<void> {
    const names = (this.userDevices() ?? []).filter(({ id }) => ids.includes(id)).map(({ name }) => name);
    this.told.set('');
    try {
      await this.#here(this.#loader.during(remove()));
    } catch (error) {
      await this.#errorHandler(error);
      return;
    }
    await this.#here(this.getDevices());
    // The button has gone. Screen readers tell where the focus is now before they tell this.
    await this.#here(readStep());
    this.told.set(`Удалено: ${names.join(', ')}`);
  }

  async #errorHandler(error: unknown): Promise<void> {
    if (error !== deviceIsNotRegistered) return this.#alerts.showFailure(error, okCyrillicSmall);
    // The customer has removed this very phone, and is on the way to the login page.
    await this.#alerts.insist({
      header: 'Внимание!',
      message: 'Сессия устарела. Авторизуйтесь повторно',
      buttons: [okCyrillicSmall],
    });
  }
}
