import { booleanAttribute, Component, input } from '@angular/core';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** Grey shapes in place of a form that is on its way: product cards, the arrow between them, fields, the button. */
@Component({
  selector: 'app-placeholder-loading',
  imports: [SvgIconComponent],
  template: `
    <div class="fields" [class.indent]="fields().length && fields()[0] !== 'slider'">
      @for (field of fields(); track $index) {
        @switch (field) {
          @case ('slider') {
            <div class="card">
              <div class="top"><i class="amount"></i><i class="icon"></i></div>
              <div class="line"><i></i></div>
            </div>
          }
          @case ('arrow') {
            <div class="arrow"><app-svg-icon icon="transfer-arrow" svgClass="inherit-sizes" /></div>
          }
          @case ('input') {
            <div class="input"><i></i></div>
          }
        }
      }
    </div>
    @if (!withoutButton()) {
      <div class="button"></div>
    }
  `,
  styleUrl: './placeholder-loading.component.css',
  host: { 'data-mark': 'loading', role: 'img', 'aria-label': 'Загрузка', '[class.part]': 'withoutButton()' },
})
export class PlaceholderLoadingComponent {
  /** "slider", "arrow" and "input", from top to bottom; anything else draws nothing. */
  readonly fields = input<readonly string[]>([]);
  /** For a part of a form: the rest of it is there. */
  readonly withoutButton = input(false, { transform: booleanAttribute });
}
