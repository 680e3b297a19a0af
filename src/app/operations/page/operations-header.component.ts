import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, output } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { OperationsDirection } from '../operations.types';
import { OperationsExportComponent, type OperationsExportResult } from '../shared/operations-export.component';

/** The header of the history. With spending statistics it chooses the direction, and has the chart and the export. */
@Component({
  selector: 'app-operations-header',
  imports: [LoaderComponent, NgTemplateOutlet, SvgIconComponent],
  templateUrl: './operations-header.component.html',
  styleUrl: './operations-header.component.css',
  host: { '[class.pfm]': 'usePFM()' },
})
export class OperationsHeaderComponent {
  readonly #modals = inject(ModalsService);

  readonly chartActive = input(false);
  readonly usePFM = input(false);
  readonly direction = input<OperationsDirection>();
  readonly exportLoading = input(false);
  readonly filtersInactive = input(false);

  readonly showChart = output<boolean>();
  readonly changeDirection = output<OperationsDirection>();
  readonly filtersOpened = output<void>();
  readonly exported = output<OperationsExportResult | undefined>();

  protected readonly isIos = document.documentElement.classList.contains('ios');

  protected choose(direction: OperationsDirection): void {
    if (direction !== this.direction()) this.changeDirection.emit(direction);
  }

  protected async onExport(): Promise<void> {
    this.exported.emit(await this.#modals.showModal<OperationsExportResult>(OperationsExportComponent));
  }
}
