import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { CorrespondenceService } from '../correspondence.service';

/** The first letter of the inbox, and how many are unread. */
@Component({
  selector: 'app-correspondence-block',
  imports: [LoadAgainComponent, LoaderComponent, ShortContentBlockComponent],
  template: `
    <app-short-content-block
      title="Переписка с банком"
      [counter]="counter()"
      [late]="!inbox()"
      (clickHeader)="goCorrespondencePage()"
    >
      @if (inbox(); as letters) {
        @if (letters[0]; as first) {
          <button type="button" (click)="goCorrespondencePage()">
            <time>{{ first.createstamp }}</time>
            {{ first.caption }}
          </button>
        } @else {
          <button type="button" (click)="goCorrespondencePage()">Нет сообщений</button>
        }
      } @else if (service.searchFailed()) {
        <app-load-again small (again)="service.searchMail(true)" />
      } @else {
        <button type="button" class="wait" aria-label="Поиск писем..." (click)="goCorrespondencePage()">
          <app-loader />
        </button>
      }
    </app-short-content-block>
  `,
  styleUrl: './glance.css',
})
export class CorrespondenceBlockComponent {
  readonly #navigation = inject(NavigationService);
  protected readonly service = inject(CorrespondenceService);

  readonly #inbox = toSignal(this.service.inboxMail$);
  /** While the letters are loaded anew, he sees those from before. */
  protected readonly inbox = computed(() => this.#inbox() ?? this.service.knownInbox());
  readonly #unread = toSignal(this.service.unread$);
  protected readonly counter = computed(() => this.#unread()?.count ?? 0);

  constructor() {
    this.service.searchMail(true);
  }

  protected goCorrespondencePage(): void {
    void this.#navigation.forward('other/correspondence-list');
  }
}
