import { Component } from '@angular/core';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';

/** Finds a charge by its number. Its content is yet to come. */
@Component({
  selector: 'page-gis-search',
  imports: [PageComponent],
  template: `<app-page backBtn title="Поиск начислений" />`,
})
export class GisSearchPage extends BasePage {}
