import { Component, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { overlayIsOpen } from '@app/core/navigation/overlays';
import { SettingsService } from '@app/core/storage/settings.service';
import { onBackButton } from '@app/platform/back-button';
import { isIos } from '@app/platform/native';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { guideSlides } from './guide-slides';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/guide': undefined;
  }
}

/** What the app can do, in four pictures. */
@Component({
  selector: 'app-guide-page',
  imports: [ButtonComponent],
  template: `
    <div class="ion-page">
      <span class="app-unseen" role="status">{{ told() }}</span>
      <div #slider class="slides" tabindex="0" (scroll)="tell()">
        @for (slide of slides; track slide.title) {
          <section>
            <div class="picture" [style.background-image]="getImageSlideURL($index + 1)"></div>
            <div class="text">
              <h1>{{ slide.title }}</h1>
              <p>{{ slide.description }}</p>
            </div>
          </section>
        }
      </div>
      <footer>
        <app-button type="primary-outline" (buttonClicked)="close()">Пропустить</app-button>
        <app-button (buttonClicked)="next()">Далее</app-button>
      </footer>
    </div>
  `,
  styleUrl: './guide.page.css',
})
export class GuidePageComponent extends BasePage {
  readonly #navigation = inject(NavigationService);
  readonly #phoneSettings = inject(SettingsService);
  readonly #fromHome = !!inject(ActivatedRoute).snapshot.queryParamMap.get('home');

  protected readonly slides = guideSlides.slides;
  protected readonly slider = viewChild.required<ElementRef<HTMLElement>>('slider');
  /** For screen readers: the picture that has come. */
  protected readonly told = signal('');

  #closing = false;

  constructor() {
    super();
    if (this.#fromHome) void this.#phoneSettings.setSetting('alreadyWasLogged', true);
    // An alert that only its button closes leaves the key to the page below it.
    inject(DestroyRef).onDestroy(onBackButton(10, () => (overlayIsOpen() ? undefined : this.close())));
  }

  getImageSlideURL(number: number): string {
    return `url("assets/imgs/slides/${isIos() ? 'ios' : 'android'}/slide${number}.png")`;
  }

  protected next(): Promise<void> | void {
    const next = this.#shown() + 1;
    if (next === this.slides.length) return this.close();
    const slider = this.slider().nativeElement;
    slider.scrollTo({ left: next * slider.clientWidth, behavior: 'smooth' });
  }

  protected tell(): void {
    const slide = this.slides[this.#shown()];
    if (slide) this.told.set(`${slide.title}. ${slide.description}`);
  }

  #shown(): number {
    const { clientWidth, scrollLeft } = this.slider().nativeElement;
    return Math.round(scrollLeft / clientWidth);
  }

  protected async close(): Promise<void> {
    if (this.#closing) return;
    this.#closing = true;
    await this.#phoneSettings.setSetting('guideVisited', true).catch(() => undefined);
    if (this.#fromHome) {
      await this.#navigation.root('home', undefined, { animated: true, animationDirection: 'forward' });
    } else {
      await this.#navigation.back();
    }
  }
}
