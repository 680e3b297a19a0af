import { NO_ERRORS_SCHEMA, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { files } from '@app/platform/files';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ListEndComponent } from '@app/shared/components/list-end/list-end.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../dc.service';
import type { DcListItem } from '../dc.types';
import { RefActionsComponent } from './ref-actions.component';
import { RefGroupComponent } from './ref-group.component';
import { RefNewComponent } from './ref-new.component';
import { ReferencesComponent } from './references.component';

const service = { getDcList: vi.fn(), getTemplates: vi.fn(), getGroupItems: vi.fn() };
const showAlert = vi.fn();
const state = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showAlert } },
      { provide: DcService, useValue: service },
      { provide: DocumentService, useValue: { getDocPdf: async () => new Blob() } },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      { provide: NavigationService, useValue: { state } },
    ],
  });
});
afterEach(() => vi.restoreAllMocks());

/** Without the page's frame, and without a view in which a list could end. */
async function open<T>(page: Type<T>) {
  TestBed.overrideComponent(page, {
    remove: { imports: [PageComponent, ListEndComponent] },
    add: { schemas: [NO_ERRORS_SCHEMA] },
  });
  await TestBed.compileComponents();
  const fixture = TestBed.createComponent(page);
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const texts = async (selector: string): Promise<string[]> => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
    return Array.from(element.querySelectorAll(selector), ({ textContent }) => textContent.trim());
  };
  const fire = (selector: string, event: string) => element.querySelector(selector)!.dispatchEvent(new Event(event));
  return { component: fixture.componentInstance, texts, fire };
}

it('drops answers that belong to an earlier list, and counts its pages anew', async () => {
  const asked: PromiseWithResolvers<DcListItem[]>[] = [];
  service.getDcList.mockImplementation(() => asked[asked.push(Promise.withResolvers()) - 1].promise);
  const { component, texts, fire } = await open(ReferencesComponent);
  const answer = (place: number, title: string) => {
    asked[place].resolve([{ id: title, title }]);
    return texts('b');
  };
  component.ionViewWillEnter();
  await answer(0, 'старая');
  fire('app-list-end', 'reached');
  expect(await answer(1, 'её вторая страница')).toEqual(['старая', 'её вторая страница']);

  component.ionViewWillEnter();
  component.ionViewWillEnter();
  fire('app-list-end', 'reached');
  await answer(3, 'новая');
  await answer(2, 'обогнанная');
  expect(await answer(4, 'продолжение старой')).toEqual(['новая']);

  fire('app-list-end', 'reached');
  expect(service.getDcList.mock.lastCall?.[1]).toBe(1);
});

it.each<[string, Type<unknown>]>([
  ['group', RefNewComponent],
  ['template', RefGroupComponent],
])('shows no row for the empty %s of an empty answer', async (_, page) => {
  state.mockReturnValue({ code: 'archive' });
  service.getTemplates.mockResolvedValue([{ items: [] }]);
  service.getGroupItems.mockResolvedValue(['']);
  const { texts } = await open(page);
  expect(await texts('action-list')).toEqual(['']);
  expect(await texts('app-icon-list-item')).toEqual([]);
});

it.each([
  [
    ['delete', 'sign', 'copy'],
    ['Создать копию', 'Удалить'],
  ],
  ['update', ['Редактировать']],
  [undefined, []],
])('offers for the actions %j', async (actions, rows) => {
  state.mockReturnValue({ item: { id: '1', actions } });
  expect(await (await open(RefActionsComponent)).texts('app-icon-list-item')).toEqual(rows);
});

it('keeps a print form in the data folder, and tells when it cannot', async () => {
  state.mockReturnValue({ item: { id: '1' } });
  const write = vi.spyOn(files, 'write').mockRejectedValue(new Error('full'));
  const { texts, fire } = await open(RefActionsComponent);
  fire('app-page', 'iconClicked');
  await texts('h2');
  expect(write).toHaveBeenCalledWith(expect.stringMatching(/^operation_\d+\.pdf$/), expect.any(Blob), 'data');
  expect(showAlert).toHaveBeenCalledExactlyOnceWith({ header: 'Ошибка при загрузке документа', buttons: ['OK'] });
});
