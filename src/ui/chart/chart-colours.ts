/** The colours of the tenant's charts in a form that any canvas and library reads. */
export function chartColours(room: HTMLElement): string[] {
  const probe = room.appendChild(document.createElement('span'));
  probe.style.setProperty('forced-color-adjust', 'none'); // contrast themes make all of them one
  const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true });
  const colours = [1, 2, 3, 4, 5, 6].map((index) => {
    probe.style.color = `var(--chart-${index})`;
    if (!context) return '#000';
    context.fillStyle = getComputedStyle(probe).color;
    context.fillRect(0, 0, 1, 1);
    return `rgb(${[...context.getImageData(0, 0, 1, 1).data.slice(0, 3)].join(', ')})`;
  });
  probe.remove();
  return colours;
}

/** Whether black reads better on it than white. */
export function isLight(colour: string): boolean {
  const [red = 0, green = 0, blue = 0] = colour.match(/\d+/g)?.map(Number) ?? [];
  return red * 0.299 + green * 0.587 + blue * 0.114 > 150;
}
