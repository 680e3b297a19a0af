import { Component, computed, inject, input } from '@angular/core';
import { CmsService } from '@app/core/content/cms.service';
import { lastShown } from '@app/core/customer/last-shown';
import { openOutside } from '@app/platform/browser';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';

/** A link that the bank's editors have put at the foot of the page; nothing where they have none. */
@Component({
  selector: 'app-kbo-statement-block',
  imports: [LoaderComponent, ShortContentBlockComponent],
  template: `
    @if (!links.error()) {
      <app-short-content-block isCenterArrow [late]="!links.hasValue()" [offered]="!links.hasValue() || !!url()">
        @if (url()) {
          <button type="button" (click)="goUrl()">{{ title() }}</button>
        } @else {
          <app-loader />
        }
      </app-short-content-block>
    }
  `,
  styles: `
    app-short-content-block {
      --usual-height: calc(30px + 22 * var(--app-letter-px));
    }
    button {
      display: block;
      width: 100%;
      min-height: 52px;
      padding: 14px 40px 14px 16px;
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
      text-align: start;
    }
  `,
})
export class KboStatementBlockComponent {
  readonly #cms = inject(CmsService);

  /** The entry to show. */
  readonly collectionName = input.required<string>();

  protected readonly links = lastShown('footerLinks', async () => {
    const entries = await this.#cms.getCollection('footerLinks');
    // The content service's failures look like an empty collection.
    if (!entries.length) throw new Error('There are no links');
    return entries;
  });
  readonly #link = computed(() => {
    const entries = this.links.hasValue() ? this.links.value() : [];
    const found = entries.find(({ fieldName }) => fieldName === this.collectionName());
    return found?.['display'] === true ? found : undefined;
  });
  protected readonly title = computed(() => String(this.#link()?.['fieldValue'] ?? ''));
  protected readonly url = computed(() => String(this.#link()?.['url'] ?? ''));

  protected goUrl(): void {
    void openOutside(this.url());
  }
}
