/*
 * Turns figures and a look into a Chart.js chart on a given canvas. Bars and pies get their
 * configuration from plainChart, maps from a module that is loaded on demand; both then pass
 * through show, which adds the options they share and creates the chart. A look with a title marks
 * a picture that leaves the page, and this changes its size, fonts and padding. The elements used
 * here are registered when the module loads, before a chart can be created.
 */
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  type ChartConfiguration,
  Legend,
  LinearScale,
  PieController,
  type Plugin,
  Title,
  Tooltip,
} from 'chart.js';
import { isLight } from './chart-colours';
import type { ChartFigures, ChartKind } from './chart-figures';

/** Without a ground of its own a saved picture is transparent. */
const whiteGround: Plugin = {
  id: 'whiteGround',
  beforeDraw({ ctx, height, width }) {
    ctx.save();
    // Paints behind whatever the canvas already holds. The save and restore around it matter,
    // because the chart itself would otherwise be drawn behind the white as well.
    ctx.globalCompositeOperation = 'destination-over';
    ctx.fillStyle = '#fff';
    ctx.fillRect(0, 0, width, height);
    ctx.restore();
  },
};

/** Writes the figures on the pieces of a pie and above bars, where there is room. */
const figuresOnChart: Plugin<'bar' | 'pie'> = {
  id: 'figuresOnChart',
  // Runs after the bars or pieces are drawn, so the figures lie on top of them. A legend hides
  // whole series of bars but single pieces of a pie, hence the two checks of visibility.
  afterDatasetsDraw(chart) {
    const { ctx, data } = chart;
    ctx.save();
    ctx.font = 'bold 16px Arial, sans-serif';
    ctx.textAlign = 'center';
    data.datasets.forEach((set, at) => {
      const meta = chart.getDatasetMeta(at);
      if (!chart.isDatasetVisible(at)) return;
      meta.data.forEach((element, index) => {
        const value = Number(set.data[index]);
        const text = String(value);
        const { width } = ctx.measureText(text);
        // Leaves out 0 and anything that is not a number.
        if (!value || !chart.getDataVisibility(index)) return;
        if (element instanceof ArcElement) {
          const { endAngle, outerRadius, startAngle } = element.getProps([
            'endAngle',
            'outerRadius',
            'startAngle',
          ]);
          // Compares the text with the piece's arc at half the radius, where the text will stand.
          // With a radius of 100, a piece of 5% spans about 0.314 × 100 / 2 = 15.7 pixels, which
          // leaves room for text up to 9.7 wide.
          if (((endAngle - startAngle) * outerRadius) / 2 < width + 6) return;
          const { x, y } = element.tooltipPosition(true);
          const colours = set.backgroundColor as string[];
          // The colours have to be written as rgb(…) in decimal numbers, since isLight reads the
          // digits; chartColours returns them so.
          ctx.fillStyle = isLight(colours[index] ?? '') ? '#000' : '#fff';
          ctx.textBaseline = 'middle';
          ctx.fillText(text, x, y);
        } else if (element instanceof BarElement) {
          // The text may be up to 4 pixels wider than its bar: a bar of 20 still takes a text of
          // 24.
          if (element.getProps(['width']).width + 4 < width) return;
          ctx.fillStyle = '#222';
          ctx.textBaseline = 'bottom';
          ctx.fillText(text, element.x, element.y - 3);
        }
      });
    });
    ctx.restore();
  },
};

// Chart.js refuses a chart whose controller or scale is not registered. whiteGround applies to
// every chart from here on, whereas figuresOnChart comes with the configuration of bars and pies,
// so maps go without it.
Chart.register(
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Legend,
  LinearScale,
  PieController,
  Title,
  Tooltip,
  whiteGround,
);

export interface ChartLook {
  readonly kind: ChartKind;
  readonly colours: readonly string[];
  /** For countries with a figure, and for those without. */
  readonly mapColours?: readonly [string, string] | undefined;
  readonly isRightToLeft: boolean;
  /** Stands above a chart that leaves its page. */
  readonly title?: string;
}

/** Draws a chart; what it returns has to be destroyed. */
export async function drawChart(
  canvas: HTMLCanvasElement,
  figures: ChartFigures,
  look: ChartLook,
): Promise<Chart> {
  if (look.kind !== 'map') return show(canvas, plainChart(figures, look), look);
  const { worldMap } = await import('./world-map');
  // A map shows the first series alone. A label without a value gets 0, which worldMap counts as
  // having data, and of two equal labels the later one wins.
  const values = new Map(
    figures.labels.map((label, index) => [label, figures.series[0]?.values[index] ?? 0]),
  );
  // Without colours of its own, a map takes the first and the sixth of the chart's colours; where
  // one is undefined, worldMap's default applies.
  const [withData, withoutData] = look.mapColours ?? [look.colours[0], look.colours[5]];
  return show(canvas, worldMap(values, withData, withoutData), look);
}

/** Keeps each label's own direction, whatever the page's is: "R&D <b>" else ends with its "<". */
const isolate = (label: string) => `\u2068${label}\u2069`;

/**
 * Bars on a page that reads from right to left have labels and values reversed together: A, B, C
 * with 1, 2, 3 becomes C, B, A with 3, 2, 1. Reversing one without the other would put figures
 * under the wrong labels.
 */
function plainChart(
  { colours, labels, series }: ChartFigures,
  look: ChartLook,
): ChartConfiguration {
  const isPie = look.kind === 'pie';
  // An axis told to run backwards cuts off long labels at its far end.
  const inOrder = <Item>(items: readonly Item[]) =>
    look.isRightToLeft && !isPie ? items.toReversed() : [...items];
  // Starts again when the colours run out: with six of them, index 7 takes the one at 1.
  const colourOf = (index: number) => look.colours[index % look.colours.length] ?? '';
  return {
    type: isPie ? 'pie' : 'bar',
    data: {
      labels: inOrder(labels.map(isolate)),
      datasets: series.map(({ name, values }, index) => ({
        label: name,
        data: inOrder(values),
        backgroundColor: isPie
          ? labels.map((_, at) => colourOf(colours?.[at] ?? at))
          : colourOf(index),
        maxBarThickness: 64,
      })),
    },
    options: isPie
      ? {}
      : {
          scales: {
            x: { grid: { display: false } },
            y: {
              beginAtZero: true,
              grace: '10%', // room for the figures
              position: look.isRightToLeft ? 'right' : 'left',
              ticks: { precision: 0 },
            },
          },
        },
    plugins: [figuresOnChart],
  };
}

/**
 * The order of the spreads decides who wins: a configuration's own options replace the ones before
 * them, but not the layout and plugins that follow.
 */
function show(canvas: HTMLCanvasElement, config: ChartConfiguration, look: ChartLook): Chart {
  // A map's data has no label, so it gets no legend, and neither do bars whose series all have
  // empty names.
  const hasLegend = look.kind === 'pie' || config.data.datasets.some(({ label }) => label);
  // An empty title counts as well. Such a chart keeps the size of its canvas instead of following
  // the page, at two pixels for one: 800 by 600 becomes 1600 by 1200.
  const isLeaving = look.title !== undefined;
  // A canvas does not inherit the page's font, so it is read from the body.
  const font = { family: getComputedStyle(document.body).fontFamily, size: isLeaving ? 16 : 14 };
  return new Chart(canvas, {
    ...config,
    options: {
      animation: false, // else a picture taken at once is empty
      maintainAspectRatio: false,
      responsive: !isLeaving,
      devicePixelRatio: isLeaving ? 2 : undefined,
      font,
      ...config.options,
      layout: { padding: isLeaving ? 32 : 8 },
      plugins: {
        legend: {
          display: hasLegend,
          position: 'bottom',
          rtl: look.isRightToLeft,
          labels: { font },
        },
        title: { display: isLeaving, text: look.title, font: { ...font, size: 24 } },
        tooltip: { rtl: look.isRightToLeft },
      },
    },
  });
}
