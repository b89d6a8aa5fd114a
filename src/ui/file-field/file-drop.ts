import { Directive, output, signal } from '@angular/core';

/** Takes files that are dropped on its element, which shows that it would. */
@Directive({
  selector: '[appFileDrop]',
  host: {
    '[class.over]': 'isOver()',
    '(dragover)': 'show($event, true)',
    '(dragleave)': 'show($event, false)',
    '(drop)': 'take($event)',
  },
})
export class FileDrop {
  readonly dropped = output<File>({ alias: 'appFileDrop' });

  protected readonly isOver = signal(false);

  protected show(event: Event, isOver: boolean): void {
    event.preventDefault(); // else the browser leaves the page for the file
    this.isOver.set(isOver);
  }

  protected take(event: DragEvent): void {
    this.show(event, false);
    const [file] = event.dataTransfer?.files ?? [];
    if (file) this.dropped.emit(file);
  }
}
