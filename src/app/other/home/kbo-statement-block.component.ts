import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { CmsService } from '@app/core/content/cms.service';
import { openOutside } from '@app/platform/browser';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';

/** A link that the bank's editors have put at the foot of the page; nothing where they have none. */
@Component({
  selector: 'app-kbo-statement-block',
  imports: [ShortContentBlockComponent],
  template: `
    @if (url()) {
      <app-short-content-block isCenterArrow>
        <button type="button" (click)="goUrl()">{{ title() }}</button>
      </app-short-content-block>
    }
  `,
  styles: `
    button {
      display: block;
      overflow: hidden;
      width: 100%;
      min-height: 52px;
      padding: 14px 40px 14px 16px;
      background: none;
      color: var(--app-ink);
      font: var(--app-type-body);
      text-align: start;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class KboStatementBlockComponent implements OnInit {
  readonly #cms = inject(CmsService);

  /** The entry to show. */
  readonly collectionName = input.required<string>();

  protected readonly title = signal('');
  protected readonly url = signal('');

  ngOnInit(): void {
    void this.#load().catch(() => undefined);
  }

  protected goUrl(): void {
    void openOutside(this.url());
  }

  async #load(): Promise<void> {
    const entries = await this.#cms.getCollection('footerLinks');
    const found = entries.find(({ fieldName }) => fieldName === this.collectionName());
    if (found?.['display'] !== true) return;
    this.title.set(String(found['fieldValue'] ?? ''));
    this.url.set(String(found['url'] ?? ''));
  }
}
