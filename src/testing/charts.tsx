/**
 * Stands in for the charts, because the test's DOM can't draw. The description for screen readers contains all figures.
 * Use it with `vi.mock('react-chartjs-2', () => import('@/testing/charts'))`.
 */
const ChartStub = ({ 'aria-label': label }: { 'aria-label': string }) => (
  <div role="img" aria-label={label} />
)
export { ChartStub as Bar, ChartStub as Doughnut, ChartStub as Line, ChartStub as Pie }
