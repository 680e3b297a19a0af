import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { maskPhoneNumber } from '@app/core/utils/phones';
import { openOutside } from '@app/platform/browser';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import { ButtonBlockComponent } from '../button-block/button-block.component';
import type { InfoListItem } from './info-list.types';

/** Captioned values: details of a document, requisites, conditions. */
@Component({
  selector: 'app-info-list',
  imports: [MoneyPipe, ButtonBlockComponent, SbpLogoComponent],
  templateUrl: './info-list.component.html',
  styleUrl: './info-list.component.css',
  host: { '[class.sbp]': 'sbp()' },
})
export class InfoListComponent {
  readonly #navigation = inject(NavigationService);

  readonly info = input<readonly InfoListItem[]>([]);
  readonly closeBtn = input(false, { transform: booleanAttribute });

  protected readonly sbp = computed(() => this.info()[0]?.title === 'sbp');

  protected phone({ value, document }: InfoListItem): string {
    return maskPhoneNumber(String(value ?? ''), document);
  }

  protected openLink(event: Event, { value }: InfoListItem): void {
    event.preventDefault();
    void openOutside(String(value ?? ''));
  }

  protected close(): void {
    void this.#navigation.back('customer');
  }
}
