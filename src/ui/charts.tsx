import {
  ArcElement,
  BarElement,
  CategoryScale,
  Chart,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
} from 'chart.js'
import type { ReactNode } from 'react'
import { Bar, Doughnut, Line, Pie } from 'react-chartjs-2'

Chart.register(
  ArcElement,
  BarElement,
  CategoryScale,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
)
Chart.defaults.font.family = "'Inter Variable', sans-serif"
// 12 px, or more with larger text
Chart.defaults.font.size =
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) * 0.75
Chart.defaults.set({
  datasets: { doughnut: { cutout: '75%' } },
  plugins: { legend: { labels: { usePointStyle: true, pointStyle: 'circle', boxHeight: 7 } } },
})
if (matchMedia('(prefers-reduced-motion: reduce)').matches) Chart.defaults.animation = false

interface ChartProps {
  /** Shown above the chart. It inherits the size and weight of its font from the card around the chart. */
  title: string
  /** The height of the chart without its title. In `rem`, it leaves room for larger text. */
  height?: string
}

const TitledChart = ({
  title,
  height = 'h-[20rem]',
  children,
}: ChartProps & { children: ReactNode }) => (
  <>
    <h2 className="mb-4">{title}</h2>
    {/* On paper, the chart keeps the size that it has on the screen, so shrink it to the page. */}
    <div className={`print:[&_canvas]:h-auto! print:[&_canvas]:max-w-full ${height}`}>
      {children}
    </div>
  </>
)

const createOptions = (
  legendPosition: 'top' | 'right' | 'bottom' = 'top',
  { hasTooltip = true } = {},
) => ({
  responsive: true,
  maintainAspectRatio: false,
  plugins: {
    legend: { position: legendPosition },
    tooltip: { enabled: hasTooltip },
  },
})

/** Describes the chart's data for screen readers. */
const describeData = (title: string, labels: string[], data: number[][]) =>
  `${title}: ${labels.map((label, i) => `${label} ${data.map((series) => series[i]).join(' / ')}`).join(', ')}`

interface Series {
  label: string
  data: number[]
  /** Red, green and blue, such as "54, 162, 235". */
  color: string
}

interface SeriesChartProps extends ChartProps {
  labels: string[]
  series: Series[]
  /** The label of the vertical axis. */
  yTitle?: string
}

const seriesProps = ({ title, labels, series, yTitle }: SeriesChartProps) => ({
  'aria-label': describeData(
    title,
    labels,
    series.map(({ data }) => data),
  ),
  options: {
    ...createOptions(),
    scales: {
      y: {
        beginAtZero: true,
        ticks: { precision: 0 },
        title: { display: Boolean(yTitle), text: yTitle },
      },
    },
  },
})

export const LineChart = (props: SeriesChartProps) => (
  <TitledChart {...props}>
    <Line
      {...seriesProps(props)}
      data={{
        labels: props.labels,
        datasets: props.series.map(({ color, ...line }) => ({
          ...line,
          borderColor: `rgba(${color}, 1)`,
          backgroundColor: `rgba(${color}, 0.2)`,
          pointBackgroundColor: `rgba(${color}, 1)`, // also fills the circles of the legend
          fill: true,
          tension: 0.4,
        })),
      }}
    />
  </TitledChart>
)

export const BarChart = (props: SeriesChartProps) => (
  <TitledChart {...props}>
    <Bar
      {...seriesProps(props)}
      data={{
        labels: props.labels,
        datasets: props.series.map(({ color, ...bars }) => ({
          ...bars,
          backgroundColor: `rgba(${color}, 0.7)`,
        })),
      }}
    />
  </TitledChart>
)

interface Segment {
  label: string
  value: number
  /** Red, green and blue, such as "54, 162, 235". */
  color: string
}

interface SegmentChartProps extends ChartProps {
  segments: Segment[]
}

/** Takes the place of a chart whose values are all 0. */
const greyRing = { data: [1], backgroundColor: '#e2e8f0', borderWidth: 0 }

const segmentProps = ({ title, segments }: SegmentChartProps) => {
  const labels = segments.map(({ label }) => label)
  const data = segments.map(({ value }) => value)
  const isEmpty = data.every((value) => !value)
  const hasRoomBeside = window.innerWidth >= 640
  return {
    'aria-label': describeData(title, labels, [data]),
    options: createOptions(hasRoomBeside ? 'right' : 'bottom', { hasTooltip: !isEmpty }),
    data: {
      labels,
      datasets: [
        {
          data,
          backgroundColor: segments.map(({ color }) => `rgba(${color}, 0.7)`),
          borderColor: segments.map(({ color }) => `rgba(${color}, 1)`),
          borderWidth: 1,
          weight: isEmpty ? 0 : 1, // an invisible ring still gives the legend its colours
        },
        ...(isEmpty ? [greyRing] : []),
      ],
    },
  }
}

export const DoughnutChart = (props: SegmentChartProps) => (
  <TitledChart {...props}>
    <Doughnut {...segmentProps(props)} />
  </TitledChart>
)

export const PieChart = (props: SegmentChartProps) => (
  <TitledChart {...props}>
    <Pie {...segmentProps(props)} />
  </TitledChart>
)
