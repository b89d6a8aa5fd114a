import { inject, Service } from '@angular/core';
import { Device } from '#core/device/device';
import { ModalService } from '#core/modal.service';
import { saveFile } from '../sheets/sheets';
import type { AppChart } from '../chart/app-chart';
import { pdfOfPictures, pictureOf } from './pdf-of-pictures';
import { printElement } from './print-page';

/** Landscape, in points. */
const papers = { A4: [842, 595], B4: [1001, 709], B3: [1417, 1001] } as const;
export type Paper = keyof typeof papers;

/** Reports on paper and as files; phones have neither. */
@Service()
export class ReportOutput {
  private readonly device = inject(Device);
  private readonly modal = inject(ModalService);

  /** Saves a chart under a name without its ending. */
  async saveChart(
    chart: AppChart,
    name: string,
    format: 'pdf' | 'png',
    paper: Paper = 'A4',
  ): Promise<void> {
    if (this.isRefused()) return;
    const [width, height] = papers[paper];
    const picture = await chart.picture(width, height);
    const content =
      format === 'png'
        ? await pictureOf(picture, 'image/png')
        : await pdfOfPictures([picture], width, height);
    await saveFile(this.device, `${name}.${format}`, content);
  }

  /** Must be called within the click. `rows` are all those of the element's grid. */
  async printElement(
    title: string,
    element: Element,
    stylesheet: string,
    rows?: readonly (readonly string[])[],
  ): Promise<void> {
    if (!this.isRefused()) await printElement(title, element, stylesheet, rows);
  }

  /** Answers whether this is a phone, and tells its user where reports can be had. */
  isRefused(): boolean {
    if (this.device.isPhone) {
      void this.modal.error('To download and view the reports, visit web portal.');
    }
    return this.device.isPhone;
  }
}
