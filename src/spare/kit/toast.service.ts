/*
 * Holds the list of open toasts and draws it in one container outside the components' own views.
 * `show` appends to a signal that the container reads through an input binding; the container's
 * `closed` output leads back to `close`, which drops the toast by its id. The container is made by
 * the first `show` and stays for later ones, even while the list is empty.
 */
import {
  ApplicationRef,
  type ComponentRef,
  createComponent,
  DestroyRef,
  inject,
  Injectable,
  inputBinding,
  outputBinding,
  signal,
} from '@angular/core';
import type { Toast, ToastButton } from './toast.component';
import { ToastContainerComponent } from './toast-container.component';

/** The toasts of the web fields. Unlike the app's own they stack, and their countdown can be paused. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  readonly #app = inject(ApplicationRef);
  readonly #toasts = signal<readonly Toast[]>([]);
  #container: ComponentRef<ToastContainerComponent> | undefined;
  #lastTime = 0;

  /** Oldest first. */
  readonly toasts = this.#toasts.asReadonly();

  constructor() {
    // The element was put into the body by hand, so it is taken out by hand as well.
    inject(DestroyRef).onDestroy(() => this.#container?.location.nativeElement.remove());
  }

  /** The message is markup. */
  show(message: Toast['message'], type: Toast['type'], title?: string, button?: ToastButton): void {
    this.#container ??= this.#createContainer();
    this.#toasts.update((toasts) => [...toasts, { id: this.#generateToastId(), type, title, message, button }]);
  }

  close({ id }: Toast): void {
    this.#toasts.update((toasts) => toasts.filter((toast) => toast.id !== id));
  }

  clearToasts(): void {
    this.#toasts.set([]);
  }

  #generateToastId(): string {
    // Two toasts within one millisecond would share an id otherwise: at 1000 they get 1000 and
    // 1001, so "f3e8" and "f3e9". A clock set back can't repeat one either.
    this.#lastTime = Math.max(Date.now(), this.#lastTime + 1);
    return `f${this.#lastTime.toString(16)}`;
  }

  #createContainer(): ComponentRef<ToastContainerComponent> {
    const container = createComponent(ToastContainerComponent, {
      environmentInjector: this.#app.injector,
      bindings: [inputBinding('toasts', this.toasts), outputBinding<Toast>('closed', (toast) => this.close(toast))],
    });
    const element: HTMLElement = container.location.nativeElement;
    // `closeAllOverlays` calls `dismiss`: a paused toast must not outlast the lock.
    document.body.append(Object.assign(element, { dismiss: () => this.clearToasts() }));
    element.popover = 'manual';
    // Works only once the element is in the page. Where popovers are unknown, the fixed position
    // still applies.
    element.showPopover?.();
    // Without this, change detection wouldn't reach the container.
    this.#app.attachView(container.hostView);
    return container;
  }
}
