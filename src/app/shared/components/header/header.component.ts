import {
  Component,
  DestroyRef,
  type ElementRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoaderComponent } from '../loader/loader.component';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** The names of the icon buttons for screen readers. */
const names: Readonly<Record<string, string>> = {
  add: 'Добавить',
  attachment: 'Прикрепить файл',
  delete: 'Удалить',
  description: 'Документы',
  edit: 'Изменить',
  filter: 'Фильтр',
  'filter-with-indent': 'Фильтр',
  hidekeyboard: 'Скрыть клавиатуру',
  plus: 'Добавить',
  'qr-scan': 'Сканировать QR-код',
  save: 'Сохранить',
  sort: 'Изменить порядок',
  success: 'Готово',
  swap: 'Поменять местами',
};

/** The title bar. Only the page frame places it. */
@Component({
  selector: 'app-header',
  imports: [LoaderComponent, SvgIconComponent],
  templateUrl: './header.component.html',
  styleUrl: './header.component.css',
  host: { '[attr.title]': 'null', '[class.two-lines]': 'twoLines()', '[class.with-bg]': 'headerBg()' },
})
export class HeaderComponent {
  readonly #navigation = inject(NavigationService);

  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly backBtn = input(false);
  readonly filterBtn = input(false);
  readonly selectBtn = input(false);
  readonly iconBtns = input<readonly string[]>();
  readonly loadingIcon = input<string>();
  readonly favouritesBtn = input(false);
  readonly headerBg = input(false);

  readonly backBtnTapped = output<void>();
  readonly filterBtnTapped = output<void>();
  readonly selectBtnTapped = output<void>();
  readonly iconBtnTapped = output<string>();
  readonly twoLinesSubtitleEvent = output<boolean>();

  /** The filter button leaves no room for others. */
  protected readonly icons = computed(() => (this.filterBtn() ? [] : (this.iconBtns() ?? [])));
  protected readonly twoLines = signal(false);
  protected readonly names = names;
  protected readonly isIos = document.documentElement.classList.contains('ios');

  protected readonly subtitleElement = viewChild<ElementRef<HTMLElement>>('subtitleText');
  #measuring = 0;

  constructor() {
    effect(() => {
      cancelAnimationFrame(this.#measuring);
      if (this.subtitle()) this.#measuring = requestAnimationFrame(() => this.#measure());
      else this.#report(false);
    });
    inject(DestroyRef).onDestroy(() => cancelAnimationFrame(this.#measuring));
  }

  protected openFavourites(): void {
    void this.#navigation.forward('favourites');
  }

  #measure(): void {
    const text = this.subtitleElement()?.nativeElement;
    if (text) this.#report(text.offsetHeight > 1.5 * parseFloat(getComputedStyle(text).lineHeight));
  }

  #report(twoLines: boolean): void {
    this.twoLines.set(twoLines);
    this.twoLinesSubtitleEvent.emit(twoLines);
  }
}
