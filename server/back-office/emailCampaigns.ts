/*
 * Manages email campaigns and derives their state from stored times instead of a stored status. A
 * campaign is a draft, scheduled, sent or failed depending on sent_at, scheduled_at and its
 * recipients. The list, the statistics and the guards all ask the same function, so they agree.
 * Once a campaign counts as sent, it can't be edited, deleted, sent again or unscheduled, but it
 * can be copied.
 */
import { addDays, vietnameseDay, parseVietnameseTime } from '../days'
import { type Feature, Refusal, rowFromPath } from '../http'
import { selectRows } from '../lists'
import { addResource } from '../resource'
import {
  type EmailCampaign,
  campaignRecords,
  createCopyFields,
  templateRecords,
} from './emailRecords'
import { leadRecords } from './leads'

/** Simulates sending, because this server sends no mails: a scheduled campaign counts as sent after its time. */
function getSimulatedSendingState({ recipients, scheduled_at, sent_at }: EmailCampaign) {
  // The test for an empty schedule comes first, so only a real time is parsed. A due campaign
  // counts as sent although its sent_at stays empty, and no job has to run for that.
  const isDue = scheduled_at !== '' && parseVietnameseTime(scheduled_at) <= new Date()
  const isSent = sent_at !== '' || isDue
  const total_recipients = recipients.length
  const validAddressCount = recipients.filter((address) =>
    /^[^\s@,]+@[^\s@,]+$/.test(address),
  ).length
  // Example: five recipients, one without an "@", give sent_count 4, failed_count 1 and
  // success_rate 80 after sending, and zeros before. A sent campaign is "failed" only if no
  // address at all is valid.
  const sent_count = isSent ? validAddressCount : 0
  const sentStatus = validAddressCount ? 'sent' : 'failed'
  const unsentStatus = scheduled_at ? 'scheduled' : 'draft'
  return {
    status: isSent ? sentStatus : unsentStatus,
    can_be_edited: !isSent,
    can_be_sent: !isSent,
    total_recipients,
    sent_count,
    failed_count: isSent ? total_recipients - validAddressCount : 0,
    success_rate: Math.round((100 * sent_count) / total_recipients),
  }
}

/**
 * Guards sending, unscheduling, editing and deleting. A schedule whose time has passed blocks them
 * too.
 */
function checkUnsent(campaign: EmailCampaign) {
  if (!getSimulatedSendingState(campaign).can_be_sent)
    throw new Refusal(400, 'Campaign này đã được gửi')
}

export const emailCampaigns: Feature = {
  name: 'emailCampaigns',

  seed(store) {
    const now = Date.now()
    // The first campaign has a sending time three days back, the second a schedule seven days
    // ahead, and the third neither, so the last two start as scheduled and draft.
    const initialCampaigns = [
      ['Chào hè', '', new Date(now - 3 * 86_400_000).toISOString()],
      ['Khai giảng', `${addDays(vietnameseDay(), 7)}T08:00`, ''],
      ['Ưu đãi cuối năm', '', ''],
    ] as const
    const recipients = leadRecords(store)
      .all()
      .slice(0, 5)
      .map(({ email }) => email)
    // Needs at least one stored template, or the seed fails here. The leads must be there as well,
    // since their addresses become the recipients.
    const { slug, subject, content } = templateRecords(store).all()[0]!
    for (const [name, scheduled_at, sent_at] of initialCampaigns) {
      const schedule = { name, scheduled_at, sent_at, created_at: new Date(now).toISOString() }
      // Subject and content are copied, so later changes to the template don't alter the campaign.
      // Only the slug links the two.
      const text = { template: slug, subject, content }
      campaignRecords(store).insert({ ...schedule, ...text, recipients, recipient_type: 'leads' })
    }
  },

  routes({ admin }, store) {
    const table = campaignRecords(store)
    const path = '/email-campaigns'
    const campaignPath = `${path}/:id{[0-9]+}`
    // The derived state is spread after the stored fields, so it wins if names collide. A campaign
    // whose slug matches no template gets null as template_info.
    const toResponse = (campaign: EmailCampaign) => {
      const template = templateRecords(store).find(({ slug }) => slug === campaign.template)
      return {
        ...campaign,
        ...getSimulatedSendingState(campaign),
        template_info: template ? { name: template.name } : null,
      }
    }

    admin.get(`${path}/stats`, (c) => {
      const statuses = table.all().map((campaign) => getSimulatedSendingState(campaign).status)
      const count = (wanted: string) => statuses.filter((status) => status === wanted).length
      return c.json({
        data: {
          total: statuses.length,
          draft: count('draft'),
          scheduled: count('scheduled'),
          sent: count('sent'),
          failed: count('failed'),
        },
      })
    })
    admin.get(`${path}/leads`, (c) =>
      c.json({
        data: selectRows(c, leadRecords(store).all(), { filters: ['status', 'source'] }),
      }),
    )
    admin.post(`${campaignPath}/send`, (c) => {
      const campaign = rowFromPath(c, table)
      checkUnsent(campaign)
      // Setting sent_at is the whole act of sending; the state function does the rest from then
      // on.
      table.update(campaign.id, { sent_at: new Date().toISOString() })
      return c.json({ message: 'Đã đưa vào hàng đợi' })
    })
    admin.post(`${campaignPath}/cancel-schedule`, (c) => {
      const campaign = rowFromPath(c, table)
      checkUnsent(campaign)
      // Without a schedule or a sending time, the campaign is a draft again.
      table.update(campaign.id, { scheduled_at: '' })
      return c.json({ message: 'Đã hủy lịch gửi' })
    })
    admin.post(`${campaignPath}/duplicate`, (c) => {
      const campaign = rowFromPath(c, table)
      // createCopyFields clears the id, so the copy doesn't carry the original's. Clearing both
      // times makes the copy a draft, even if the original was sent.
      const copy = { ...campaign, ...createCopyFields(campaign), scheduled_at: '', sent_at: '' }
      return c.json({ data: toResponse(table.insert(copy)) }, 201)
    })

    addResource(admin, path, table, {
      search: ['name', 'subject'],
      // Status isn't a stored field, so it can't be an ordinary filter and has to be worked out
      // for each campaign.
      where: (campaign, { status }) =>
        !status || getSimulatedSendingState(campaign).status === status,
      required: ['name', 'subject', 'content', 'recipients'],
      lists: ['recipients'],
      defaults: () => ({ template: '', recipient_type: 'emails', scheduled_at: '', sent_at: '' }),
      // Checks the campaign as it was before the edit, so a new schedule in the request can't
      // reopen a sent one. A new campaign has no old state and passes.
      deriveFields(_, old) {
        if (old) checkUnsent(old)
        return {}
      },
      toResponse,
      beforeDelete: checkUnsent,
    })
  },
}
