/*
 * Shows the learner's checklist items for today, with ticking, a dialog for planning new items,
 * and a retry when loading fails. The items, the loading flag and the error text come from the
 * checklist provider, while the page itself holds only whether the dialog is open and the plan
 * being edited. Ticks and submitted plans go back through the provider's functions, and the page
 * then renders whatever state the provider has.
 */
import { ClipboardList, ListChecks, Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useChecklist } from '@/session/ChecklistProvider'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { LoadFailure } from '@/ui/LoadFailure'
import { Notice } from '@/ui/Notice'
import { PageHeader } from '@/ui/PageHeader'
import { EmptyState, Loading } from '@/ui/states'
import { ChecklistItemRow } from './ChecklistItemRow'
import { ChecklistPlanModal, defaultPlan } from './ChecklistPlanModal'

export default function ChecklistPage() {
  const { t } = useTranslation()
  const {
    todayItems,
    isTodayLoaded,
    todayFailure,
    loading,
    error,
    setError,
    fetchTodayItems,
    createMultipleChecklist,
    toggleChecklistItem,
  } = useChecklist()
  const [isPlanDialogOpen, setPlanDialogOpen] = useState(false)
  const [plan, setPlan] = useState(defaultPlan)

  // `void` makes the effect return undefined. React would otherwise receive a promise where it
  // expects a cleanup function.
  useEffect(() => void fetchTodayItems(), [fetchTodayItems])
  const [loadAgain, isLoadingAgain] = useAction(async () => {
    await fetchTodayItems()
  })

  // Clears the previous message first, so that it doesn't stay on screen during a new attempt. The
  // catch keeps a rejected request from becoming an unhandled rejection.
  const toggleItem = async (id: number) => {
    setError()
    try {
      await toggleChecklistItem(id)
    } catch (failure) {
      console.error('Failed to toggle checklist item:', failure)
    }
  }
  const createPlan = async () => {
    // Closes before the request starts, so an error shows up on the page instead of behind the
    // dialog.
    setPlanDialogOpen(false)
    try {
      await createMultipleChecklist(plan)
      // Reached only on success. After a failure the plan keeps the learner's choices for the next
      // time the dialog opens.
      setPlan(defaultPlan)
    } catch (failure) {
      console.error('Failed to create checklist:', failure)
    }
  }

  // The second condition covers the time before any load has finished, when an empty list would
  // wrongly read as "no items". A failed load passes through, so that the retry button can appear.
  if (loading || (!isTodayLoaded && !todayFailure)) return <Loading />
  return (
    <div className="space-y-5">
      <PageHeader
        icon={<ListChecks aria-hidden className="size-7 text-brand-strong" />}
        title={t('standardPages:checklist.title')}
        text={t('standardPages:checklist.subtitle')}
      >
        <Button onClick={() => setPlanDialogOpen(true)}>
          <Plus aria-hidden className="size-5" />
          {t('standardPages:checklist.createPlan')}
        </Button>
      </PageHeader>
      {error &&
        (todayFailure ? (
          <LoadFailure
            retry={loadAgain}
            retryLabel={t('common:refresh')}
            isRetrying={isLoadingAgain}
          >
            {error}
          </LoadFailure>
        ) : (
          <Notice kind="error">{error}</Notice>
        ))}
      {todayItems.length === 0 ? (
        !todayFailure && (
          <EmptyState
            icon={<ClipboardList aria-hidden className="size-12 text-slate-400" />}
            title={t('standardPages:checklist.noItemsTitle')}
          >
            <p>{t('standardPages:checklist.noChecklistsMessage')}</p>
          </EmptyState>
        )
      ) : (
        <ul className="grid gap-3 md:grid-cols-2">
          {todayItems.map((item) => (
            <ChecklistItemRow key={item.id} item={item} onToggle={toggleItem} />
          ))}
        </ul>
      )}
      <ChecklistPlanModal
        isOpen={isPlanDialogOpen}
        onClose={() => setPlanDialogOpen(false)}
        plan={plan}
        onChange={setPlan}
        onSubmit={createPlan}
      />
    </div>
  )
}
