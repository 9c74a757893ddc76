import {
  BarElement,
  CategoryScale,
  Chart,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Title,
  Tooltip,
} from 'chart.js'
import { Bar, Line } from 'react-chartjs-2'

Chart.register(
  BarElement,
  CategoryScale,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Title,
  Tooltip,
)
Chart.defaults.font.family = "'Inter Variable', sans-serif"

export interface Series {
  label: string
  data: number[]
  /** Red, green and blue: "54, 162, 235". */
  color: string
}

interface ChartProps {
  /** Stands above the chart and names it for a screen reader. */
  title: string
  labels: string[]
  series: Series[]
}

const optionsFor = (title: string) => ({
  responsive: true,
  maintainAspectRatio: false,
  plugins: { legend: { position: 'top' as const }, title: { display: true, text: title } },
  scales: { y: { beginAtZero: true, ticks: { precision: 0 } } },
})

/** Both fill the height of the box around them. */
export const LineChart = ({ title, labels, series }: ChartProps) => (
  <Line
    aria-label={title}
    options={optionsFor(title)}
    data={{
      labels,
      datasets: series.map(({ color, ...line }) => ({
        ...line,
        borderColor: `rgba(${color}, 1)`,
        backgroundColor: `rgba(${color}, 0.2)`,
        fill: true,
        tension: 0.4,
      })),
    }}
  />
)

export const BarChart = ({ title, labels, series }: ChartProps) => (
  <Bar
    aria-label={title}
    options={optionsFor(title)}
    data={{
      labels,
      datasets: series.map(({ color, ...bars }) => ({
        ...bars,
        backgroundColor: `rgba(${color}, 0.7)`,
      })),
    }}
  />
)
