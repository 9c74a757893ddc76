/*
 * Draws the list of alternative translations as a controlled editor: it keeps no state, and the
 * parent's array is the single source of what is shown. Adding, editing and removing each build
 * the next array and pass it to onChange, so nothing changes on screen until the parent renders
 * again with that array. Entries have no id and are addressed by their position. The same
 * newAlternative object is appended on each press, which works because an edit replaces the entry
 * with a copy instead of writing into it.
 */
import { Plus, X } from 'lucide-react'
import { Button } from '@/ui/Button'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { toSpliced } from '@/ui/toSpliced'
import { type SubtitleTranslation, newAlternative } from './subtitleTranslations'

interface AlternativesEditorProps {
  alternatives: SubtitleTranslation[]
  onChange: (alternatives: SubtitleTranslation[]) => void
}

/** Edits the alternative translations that are accepted as a learner's answer. */
export const AlternativesEditor = ({ alternatives, onChange }: AlternativesEditorProps) => (
  <section>
    <div className="mb-2 flex items-center justify-between gap-3">
      <h4 className="font-semibold">Bản dịch</h4>
      <Button
        look="secondary"
        className="text-sm"
        data-fast-presses="all"
        onClick={() => onChange([...alternatives, newAlternative])}
      >
        <Plus aria-hidden className="size-4" /> Thêm bản dịch
      </Button>
    </div>
    {alternatives.length === 0 && (
      <p className="text-slate-600">Chưa có bản dịch. Nhấn "Thêm bản dịch" để bắt đầu.</p>
    )}
    <ul className="space-y-3">
      {alternatives.map((alternative, i) => {
        // Binds one property of this entry to an input by supplying its value and onChange
        // together, so the result can be spread into a text field, a select or a text area. The
        // name must be a key of SubtitleTranslation. Number-like properties such as score and
        // difficulty also arrive here as text, and this component passes them on unconverted.
        const field = (name: keyof SubtitleTranslation) => ({
          value: alternative[name],
          // Swaps entry i for a copy that differs in one property. With three entries and i = 1,
          // entries 0 and 2 are carried over as the same objects, and entry 1 becomes a new object
          // with the typed text.
          onChange: (text: string) =>
            onChange(toSpliced(alternatives, i, 1, { ...alternative, [name]: text })),
        })
        return (
          // oxlint-disable-next-line react/no-array-index-key -- the fields have no state of their own
          <li key={i} className="rounded-xl border border-line bg-white p-3">
            <div className="flex items-center justify-between">
              <h5 className="font-medium">Bản dịch #{i + 1}</h5>
              <Button
                look="quiet"
                className="text-sm"
                onClick={() => onChange(toSpliced(alternatives, i, 1))}
              >
                <X aria-hidden className="size-4" /> Xóa
              </Button>
            </div>
            <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
              <TextField
                label="Bản dịch"
                hasRequiredMark
                placeholder="Nhập bản dịch"
                {...field('en')}
              />
              <TextField label="Gợi ý" placeholder="Gợi ý cho học viên" {...field('hint')} />
              <SelectField label="Độ khó" {...field('difficulty')}>
                <option value="">-- Chọn độ khó --</option>
                <option value="1">1 - Rất dễ</option>
                <option value="2">2 - Dễ</option>
                <option value="3">3 - Vừa phải</option>
                <option value="4">4 - Khó</option>
                <option value="5">5 - Rất khó</option>
              </SelectField>
              <SelectField label="Kiểu dùng" {...field('register')}>
                <option value="">-- Chọn kiểu dùng --</option>
                <option value="casual">Thân mật</option>
                <option value="formal">Trang trọng</option>
                <option value="neutral">Trung lập</option>
              </SelectField>
              <TextField
                label="Điểm số (0-1)"
                type="number"
                min={0}
                max={1}
                step={0.1}
                placeholder="0-1"
                {...field('score')}
              />
              <TextArea
                label="Giải thích"
                rows={2}
                placeholder="Giải thích chi tiết"
                className="sm:col-span-2 lg:col-span-3"
                {...field('explanation')}
              />
            </div>
          </li>
        )
      })}
    </ul>
  </section>
)
