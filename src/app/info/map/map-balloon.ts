import type ymaps from 'yandex-maps';
import type { MapItem } from '../map.types';
import { DistancePipe } from './distance.pipe';
import { mapApi } from './map-api';

interface Layout {
  getParentElement(): HTMLElement;
  events: ymaps.IEventManager;
}

type Step = (this: Layout) => unknown;
type Steps = Readonly<Record<'build' | 'clear' | 'onSublayoutSizeChange' | 'getShape', Step>>;

const popoverOf = (layout: Layout): HTMLElement | null => layout.getParentElement()?.querySelector('.map-balloon');

/** What the balloon says. The map service takes markup, so the bank's words go in as text nodes. */
export function balloonContent({ objname = '', addr = '', distance }: MapItem): string {
  const content = document.createElement('div');
  const name = document.createElement('b');
  name.textContent = objname;
  content.append(name, addr);
  if (distance) {
    const far = document.createElement('span');
    far.className = 'far';
    far.textContent = String(new DistancePipe().transform(distance));
    content.append(far);
  }
  return content.outerHTML;
}

/** The look of a balloon, which stands centred over its place. `tapped` is told whether the button was hit. */
export function mapBalloonLayout(tapped: (byButton: boolean) => void): unknown {
  const onTap = (event: Event): void => {
    event.preventDefault();
    event.stopPropagation();
    tapped(!!(event.target as Element).closest('button'));
  };
  const place = (popover: HTMLElement): void => {
    popover.style.left = `${-popover.offsetWidth / 2}px`;
    popover.style.top = `${-popover.offsetHeight}px`;
  };
  const parent = (step: keyof Steps): Step => (MapBalloonLayout as { superclass: Steps }).superclass[step];
  const steps: Steps = {
    build() {
      parent('build').call(this);
      const popover = popoverOf(this);
      if (!popover) return;
      popover.addEventListener('click', onTap);
      place(popover);
    },
    clear() {
      popoverOf(this)?.removeEventListener('click', onTap);
      parent('clear').call(this);
    },
    onSublayoutSizeChange() {
      parent('onSublayoutSizeChange').call(this);
      const popover = popoverOf(this);
      if (!popover) return;
      place(popover);
      (this.events as unknown as { fire(event: string): void }).fire('shapechange');
    },
    getShape() {
      const popover = popoverOf(this);
      if (!popover) return parent('getShape').call(this);
      const { offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height } = popover;
      const corners = [
        [left, top],
        [left + width, top + height],
      ];
      const { geometry, shape } = mapApi();
      return new shape.Rectangle(new geometry.pixel.Rectangle(corners));
    },
  };
  const template = `<div class="map-balloon">$[[options.contentLayout observeSize maxWidth=264]]<button type="button" aria-label="Проложить маршрут">→</button></div>`;
  const MapBalloonLayout: unknown = mapApi().templateLayoutFactory.createClass(template, steps);
  return MapBalloonLayout;
}
