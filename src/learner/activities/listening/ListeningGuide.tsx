import { useTranslation } from '@/i18n'

export function ListeningGuide() {
  const { t } = useTranslation()
  return (
    <div className="space-y-4">
      <p>{t('standardPages:listening.guideIntro')}</p>
      <ol className="list-decimal space-y-3 pl-5">
        {[1, 2, 3, 4, 5, 6, 7, 8].map((tip) => (
          <li key={tip}>
            <b className="block">{t(`standardPages:listening.tip${tip}Title`)}</b>
            {t(`standardPages:listening.tip${tip}Desc`)}
          </li>
        ))}
      </ol>
      <p className="rounded-xl bg-orange-50 p-3">
        <b>{t('standardPages:listening.noteLabel')}</b> {t('standardPages:listening.noteDesc')}
      </p>
    </div>
  )
}
