import Quill, { Delta } from 'quill'
import 'quill/dist/quill.snow.css'
import './editor.css'
import { toStoredHtml } from './storedHtml'

const toolbar = [
  [{ header: [1, 2, 3, 4, 5, 6, false] }],
  ['bold', 'italic', 'underline', 'strike'],
  [{ color: [] }, { background: [] }],
  [{ list: 'ordered' }, { list: 'bullet' }],
  [{ indent: '-1' }, { indent: '+1' }],
  [{ align: [] }],
  ['link', 'image', 'video'],
  ['blockquote', 'code-block'],
  ['clean'],
]

const formats = [
  'header',
  'bold',
  'italic',
  'underline',
  'strike',
  'color',
  'background',
  'list',
  'indent',
  'align',
  'link',
  'image',
  'video',
  'blockquote',
  'code-block',
]

/** Screen reader labels of the toolbar's icons, by selector. */
const toolbarLabels: Record<string, string> = {
  '.ql-header .ql-picker-label': 'Cỡ tiêu đề',
  '.ql-bold': 'Đậm',
  '.ql-italic': 'Nghiêng',
  '.ql-underline': 'Gạch chân',
  '.ql-strike': 'Gạch ngang chữ',
  '.ql-color .ql-picker-label': 'Màu chữ',
  '.ql-background .ql-picker-label': 'Màu nền',
  '.ql-list[value=ordered]': 'Danh sách đánh số',
  '.ql-list[value=bullet]': 'Danh sách có dấu đầu dòng',
  '.ql-indent[value="-1"]': 'Giảm thụt lề',
  '.ql-indent[value="+1"]': 'Tăng thụt lề',
  '.ql-align .ql-picker-label': 'Căn lề',
  '.ql-align .ql-picker-item': 'Căn trái',
  '.ql-align .ql-picker-item[data-value=center]': 'Căn giữa',
  '.ql-align .ql-picker-item[data-value=right]': 'Căn phải',
  '.ql-align .ql-picker-item[data-value=justify]': 'Căn đều hai bên',
  '.ql-link': 'Liên kết',
  '.ql-image:not(input)': 'Hình ảnh',
  '.ql-video': 'Video',
  '.ql-blockquote': 'Trích dẫn',
  '.ql-code-block': 'Khối mã',
  '.ql-clean': 'Xóa định dạng',
}

interface EditorOptions {
  /** Id of the element that labels the editor. */
  labelledBy: string
  placeholder: string
  html: string
  onChange: (html: string) => void
}

/** Lets the Tab key move the focus to the next field instead of indenting the text. */
function letTabLeaveEditor({ keyboard }: Quill) {
  delete (keyboard as unknown as { bindings: Record<string, unknown> }).bindings.Tab
}

/** Adds screen reader labels to the toolbar's icons, the colors and the field for a link's URL. */
function labelControls(host: HTMLElement) {
  for (const item of host.querySelectorAll('.ql-color-picker .ql-picker-item')) {
    item.setAttribute('aria-label', item.getAttribute('data-value') ?? 'Mặc định')
  }
  for (const [selector, name] of Object.entries(toolbarLabels)) {
    for (const control of host.querySelectorAll(`.ql-toolbar ${selector}`)) {
      control.setAttribute('aria-label', name)
    }
  }
  host.querySelector('.ql-tooltip input')!.setAttribute('aria-label', 'Địa chỉ')
}

/**
 * Asks for the pictures that are missing in a pasted text. Word, for example, pastes only addresses of files on the
 * user's computer, which would become an empty space.
 */
const markMissingPictures = ({ clipboard }: Quill) =>
  clipboard.addMatcher('img', (picture, content) =>
    /^(https?|data):/.test((picture as HTMLImageElement).src)
      ? content
      : new Delta().insert('[Hãy chèn lại hình ảnh này]'),
  )

/** Mounts the editor in an empty element, and returns a function that removes it. */
export function openEditor(host: HTMLElement, options: EditorOptions): () => void {
  const container = host.appendChild(document.createElement('div'))
  const editor = new Quill(container, {
    theme: 'snow',
    placeholder: options.placeholder,
    bounds: container,
    formats,
    modules: { toolbar },
  })
  letTabLeaveEditor(editor)

  editor.root.setAttribute('role', 'textbox')
  editor.root.setAttribute('aria-multiline', 'true')
  editor.root.setAttribute('aria-labelledby', options.labelledBy)
  labelControls(host)

  // The conversion keeps only the allowed `formats`. It removes everything else, including scripts.
  const extraLine = '<p><br></p>' // the conversion drops the last empty line
  const html = options.html + extraLine
  editor.setContents(editor.clipboard.convert({ html }), 'silent')
  markMissingPictures(editor) // only now, so that stored texts stay as they are
  editor.on('text-change', () => options.onChange(toStoredHtml(editor.root)))
  return () => host.replaceChildren()
}
