/*
 * Checks the dynamic form as a whole: how it lays out its fields, which component it builds for
 * each kind, and when a tap opens the step editor. The tests mount it through `showForm`, then
 * change its inputs or configurations and look at the elements that result. For the taps, a fake
 * modal service takes the place of the real window, and the test decides when that window closes.
 */
import { ErrorHandler, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { merge } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { ModalsService } from '@app/core/alerts/modals.service';
import { showForm } from '../../../testing/dynamic-form';
import { DynamicFormModalService } from '../dynamic-form-modal.service';
import { componentFor, DEFAULT_COMPONENTS, MOBILE_COMPONENTS } from '../engine/component-registry';
import { fieldConfig, type FieldSetup } from '../field-config.types';
import { MobileInputComponent } from '../mobile-fields/boxed-fields';
import { ModalPaymentService } from '../modal-payment.service';

const button = (name: string, visual?: FieldSetup['visual']): FieldSetup => ({
  name,
  component: { type: 'button', title: name },
  visual,
});

describe('the web layouts', () => {
  // The events follow the order of the taps, not of the fields, and the disabled button sends
  // none: three taps give two events. The button is tapped by its translated caption, but its
  // event carries the field name.
  it('pass the events of their fields on, in order', async () => {
    const { tap, events } = await showForm([button('All'), button('b'), button('c', { visualDisabled: true })]);
    for (const caption of ['b', 'c', 'Все']) await tap(caption);
    expect(events).toEqual(['b', 'All'].map((fieldName) => ({ eventType: 'button-click', fieldName })));
  });

  it('put rows side by side at their widths', async () => {
    const { all, configs, fixture, settle } = await showForm([
      button('a', { width: 30 }),
      button('b', { width: 70 }),
      button('c'),
    ]);
    const widths = () =>
      all('.line').map((line) => [...line.children].map((cell) => (cell as HTMLElement).style.width));
    // As a flat list the fields share one line and their widths of 30 and 70 are ignored.
    expect(widths()).toEqual([['', '', '']]);
    // The same configurations are passed again, so only the shape of the description differs. Now
    // the widths count, and the field without one gets no inline style.
    fixture.componentRef.setInput('documentItem', { rows: [configs.slice(0, 2), configs.slice(2)] });
    await settle();
    expect(widths()).toEqual([['30%', '70%'], ['']]);
  });

  it('follow a configuration that is changed while it is shown', async () => {
    const { all, config, settle } = await showForm([button('a', { cssClass: 'half-inline' })]);
    // The cell is taken before the change, so the last check proves that this very element is
    // updated and not replaced.
    const [cell] = all('.cell.half-inline');
    expect(config.nativeElement?.localName).toBe('app-form-button');
    // The two flags act apart: `hide` adds the collapsed class, and `hideBySetting` sets the
    // hidden attribute.
    config.visual.hide.set(true);
    config.visual.hideBySetting.set(true);
    await settle();
    expect([cell.classList.contains('collapsed'), cell.hidden]).toEqual([true, true]);
  });
});

describe('the registry', () => {
  it('lists the supported kinds in the error for an unknown one, even if the app has a field for it', () => {
    // Shared by both checks, because the two registries differ only in the order of their first
    // two kinds.
    const rest =
      'select, autocomplete, biksearch, accordion, slider, datepicker, checkbox, checkboxSelect, radioSelect, swiftsearch, ' +
      'separator, textarea, radioGroup, timePicker, dateTimePicker, attachment, tabBar, infoMessage, carousel';
    // A string given to `toThrow` has to occur in the message as it stands, so the line break and
    // the indent count as well.
    expect(() => componentFor('svetofor', DEFAULT_COMPONENTS, { svetofor: MobileInputComponent })).toThrow(
      `Trying to use an unsupported type (svetofor).\n        Supported types: button, input, ${rest}`,
    );
    expect(() => componentFor('formarray', MOBILE_COMPONENTS, undefined)).toThrow(`: input, button, ${rest}`);
  });

  it('reports a field of an unknown kind, and shows the others', async () => {
    const handleError = vi.fn();
    // By default TestBed throws application errors again, which would fail the test before the
    // cells could be compared. With that switched off, the error reaches the handler provided
    // here.
    const { texts } = await showForm([button('a'), { name: 'x', component: { type: 'svetofor' } }, button('b')], {
      mobile: true,
      providers: [{ provide: ErrorHandler, useValue: { handleError } }],
      rethrowApplicationErrors: false,
    });
    expect(texts('.cell')).toEqual(['a', '', 'b']);
    // Each call becomes the text of its error. Comparing with a list of one also proves that the
    // error is reported only once.
    expect(handleError.mock.calls.map(String)).toEqual([expect.stringContaining('unsupported type (svetofor)')]);
  });

  it("takes the app's own fields, and built-in ones for the other kinds", async () => {
    const types = ['input', 'infoMessage', 'separator'] as const;
    const { configs } = await showForm(
      types.map((type) => ({ name: type, component: { type } })),
      { mobile: true },
    );
    // The name of the host element tells which component was built for each kind.
    expect(configs.map(({ nativeElement }) => nativeElement?.localName)).toEqual([
      'app-mobile-input',
      'app-info-message-field',
      'app-form-separator',
    ]);
  });

  it('builds a new field for a configuration of another kind', async () => {
    const { all, fixture, settle } = await showForm([{ name: 'a', component: { type: 'input' } }], { mobile: true });
    // The name stays the same and only the kind differs. The query covers both elements, so an old
    // field left beside the new one would fail the test.
    fixture.componentRef.setInput('documentItem', [fieldConfig({ name: 'a', component: { type: 'select' } })]);
    await settle();
    expect(all('app-mobile-input, app-mobile-select').map(({ localName }) => localName)).toEqual(['app-mobile-select']);
  });
});

describe('a tap in the mobile layout', () => {
  // Mounts one mobile field with a fake window that stays open until `close` is called.
  // `published` puts the form among the open ones, where the step editor looks for the tapped
  // field.
  async function show(setup: Partial<FieldSetup> = {}, published = true) {
    const dismissal = Promise.withResolvers<{ data: unknown }>();
    const modal = { isConnected: true, classList: new Set(), onDidDismiss: () => dismissal.promise };
    const open = vi.fn(async () => modal);
    const shown = await showForm([{ name: 'a', component: { type: 'input' }, ...setup }], {
      mobile: true,
      providers: [{ provide: ModalsService, useValue: { show: open } }],
    });
    // Must hold the very configurations of the mounted form, as `hasStep` compares them by
    // identity.
    const group = { name: 'g', index: 0, visible: signal(true), config: shown.configs, formGroup: shown.form };
    if (published) TestBed.inject(ModalPaymentService).forms.set([group]);
    return { ...shown, open, close: dismissal.resolve, tapCell: () => shown.all('.cell')[0].click() };
  }

  it('opens one editor at a time, and tells when it has closed', async () => {
    const { open, close, config, fixture, tapCell } = await show();
    const closed = vi.fn();
    const told: unknown[] = [];
    const { modalOpen, modalData } = TestBed.inject(DynamicFormModalService);
    // Both streams go into one list, so their order can be checked too: open, closed, then the
    // data.
    merge(modalOpen, modalData).subscribe((what) => told.push(what));
    fixture.componentInstance.modalClosed.subscribe(closed);
    tapCell();
    // Comes while the first window is still open and must be ignored. The tap after the close
    // shows that the form is no longer busy.
    tapCell();
    expect(open).toHaveBeenCalledExactlyOnceWith(expect.anything(), { fieldConfig: config });
    close({ data: 'done' });
    // The answer passes through several promises, so it is not there right after the close.
    await vi.waitFor(() => expect(closed).toHaveBeenCalledExactlyOnceWith('done'));
    expect(told).toEqual([true, false, 'done']);
    tapCell();
    expect(open).toHaveBeenCalledTimes(2);
  });

  // Each row meets a different condition that stops a tap. Where `published` is left out,
  // undefined selects the default of `show`, which is true.
  it.each<[string, Partial<FieldSetup>, { published?: boolean; noModal?: boolean }]>([
    ['a field that is changed on the page', { visual: { noOpeningModal: true } }, {}],
    ['a field without an editor', { component: { type: 'button' } }, {}],
    ['a form that is not the open one', {}, { published: false }],
    ['a form without windows', {}, { noModal: true }],
  ])('opens nothing for %s', async (_, setup, { published, noModal = false }) => {
    const { open, fixture, tapCell } = await show(setup, published);
    fixture.componentRef.setInput('noModal', noModal);
    tapCell();
    // Needs no waiting: the test above finds the call right after the tap, so one made here would
    // be seen as well.
    expect(open).not.toHaveBeenCalled();
  });
});
