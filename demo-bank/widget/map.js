/** Stands in for the outside map service: what the app calls of it, on a plain surface. */
(() => {
  const element = (tag, style, ...children) => {
    const made = document.createElement(tag);
    made.style = style;
    made.append(...children);
    return made;
  };

  class Events {
    #handlers = {};
    add(name, handler) {
      (this.#handlers[name] ??= []).push(handler);
    }
    fire(name, told) {
      for (const handler of this.#handlers[name] ?? []) handler(told);
    }
  }

  /** Pixels of the world map, as far as a small region needs it. */
  const scaleOf = (zoom) => (256 * 2 ** zoom) / 360;
  const squeeze = Math.cos((55.76 * Math.PI) / 180);

  class Placemark {
    events = new Events();
    constructor(point, properties, options) {
      Object.assign(this, { point, properties, options });
      properties.set = (name, value) => (properties[name] = value);
      this.geometry = {
        setCoordinates: (next) => {
          this.point = next;
          this.map?.draw();
        },
      };
    }
    draw(map) {
      const { iconImageHref, iconImageOffset: [left, top] = [-8, -8] } = this.options;
      const at = `position: absolute; margin: ${top}px 0 0 ${left}px;`;
      const mark = iconImageHref
        ? Object.assign(element('img', `${at} cursor: pointer`), {
            src: iconImageHref,
            alt: this.properties.name ?? '',
          })
        : element('i', `${at} width: 16px; height: 16px; border-radius: 50%; background: #c33; border: 3px solid #fff`);
      mark.dataset.place = iconImageHref ? 'place' : 'customer';
      mark.onclick = (event) => {
        event.stopPropagation();
        this.events.fire('click');
        if (iconImageHref) map.balloon.open(this);
      };
      return mark;
    }
  }

  class GeoObjectCollection {
    #items = [];
    add(item) {
      this.#items.push(item);
      item.map = this.map;
      this.map?.draw();
    }
    remove(item) {
      this.#items = this.#items.filter((one) => one !== item);
      if (this.map?.balloon.placemark === item) this.map.balloon.close();
      this.map?.draw();
    }
    get marks() {
      return this.#items;
    }
  }

  class Balloon {
    constructor(map) {
      this.map = map;
    }
    open(placemark) {
      this.close();
      const [left, top] = placemark.options.balloonOffset;
      this.placemark = placemark;
      this.holder = element('div', `position: absolute; z-index: 2; margin: ${top}px 0 0 ${left}px`);
      this.map.surface.append(this.holder);
      this.map.place(this.holder, placemark.point);
      this.layout = new placemark.options.balloonLayout(this.holder, placemark.properties.balloonContent);
      this.layout.build();
      // The map moves until the balloon is in view.
      this.map.panTo(placemark.point);
    }
    close() {
      this.layout?.clear();
      this.holder?.remove();
      this.layout = this.holder = this.placemark = undefined;
    }
  }

  class Map {
    events = new Events();
    balloon = new Balloon(this);
    container = { fitToViewport: () => this.#changed() };
    geoObjects = {
      add: (item) => {
        item.map = this;
        this.#objects.push(item);
        this.draw();
      },
    };
    #objects = [];

    constructor(parent, { center, zoom }) {
      Object.assign(this, { parent, center, zoom });
      const lines = 'repeating-linear-gradient(#fff 0 4px, transparent 4px 90px)';
      const across = 'repeating-linear-gradient(90deg, #fff 0 4px, transparent 4px 120px)';
      this.surface = element('div', 'position: absolute; inset: 0; overflow: hidden; touch-action: none');
      this.surface.style.background = `${lines}, ${across}, #e6ede6`;
      parent.append(this.surface);
      this.surface.onclick = () => this.moved || this.events.fire('click');
      this.surface.onwheel = ({ deltaY }) => void this.setCenter(this.center, this.zoom - Math.sign(deltaY));
      this.surface.onpointerdown = (start) => {
        const from = this.center;
        this.moved = false;
        const move = ({ clientX, clientY }) => {
          const [x, y] = [clientX - start.clientX, clientY - start.clientY];
          this.moved ||= Math.hypot(x, y) > 4;
          const scale = scaleOf(this.zoom);
          if (this.moved) this.center = [from[0] + (y / scale) * squeeze, from[1] - x / scale];
          if (this.moved) this.draw();
        };
        addEventListener('pointermove', move);
        addEventListener(
          'pointerup',
          () => {
            removeEventListener('pointermove', move);
            if (this.moved) this.#changed();
          },
          { once: true },
        );
      };
    }

    async setCenter(center, zoom = this.zoom) {
      Object.assign(this, { center, zoom });
      this.#changed();
    }
    panTo(center) {
      void this.setCenter(center);
    }
    getBounds() {
      const { clientWidth: width, clientHeight: height } = this.parent;
      const scale = scaleOf(this.zoom);
      const [up, aside] = [(height / 2 / scale) * squeeze, width / 2 / scale];
      return [
        [this.center[0] - up, this.center[1] - aside],
        [this.center[0] + up, this.center[1] + aside],
      ];
    }
    destroy() {
      this.surface.remove();
    }

    place(mark, [latitude, longitude]) {
      const scale = scaleOf(this.zoom);
      const x = (longitude - this.center[1]) * scale;
      const y = ((this.center[0] - latitude) / squeeze) * scale;
      mark.style.left = `calc(50% + ${x}px)`;
      mark.style.top = `calc(50% + ${y}px)`;
    }
    draw() {
      for (const mark of this.surface.querySelectorAll('[data-place]')) mark.remove();
      for (const placemark of this.#objects.flatMap((item) => item.marks ?? item)) {
        const mark = placemark.draw(this);
        this.place(mark, placemark.point);
        this.surface.append(mark);
      }
      if (this.balloon.holder) this.place(this.balloon.holder, this.balloon.placemark.point);
    }
    #changed() {
      this.draw();
      this.events.fire('boundschange');
    }
  }

  const baseLayout = {
    build() {
      this.parent.innerHTML = this.template.replace(/\$\[\[.*?\]\]/, () => this.content);
    },
    clear() {
      this.parent.replaceChildren();
    },
    onSublayoutSizeChange() {},
    getShape: () => null,
  };

  window.ymaps = {
    ready: async () => undefined,
    Map,
    GeoObjectCollection,
    Placemark,
    templateLayoutFactory: {
      createClass: (template, steps) => {
        class Layout {
          events = new Events();
          constructor(parent, content) {
            Object.assign(this, { parent, content, template });
          }
          getParentElement() {
            return this.parent;
          }
        }
        Object.assign(Layout.prototype, baseLayout, steps);
        return Object.assign(Layout, { superclass: baseLayout });
      },
    },
  };
})();
