import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { FileField } from './FileField'

test('shows the chosen file until the choice is taken back, then the stored one again', async () => {
  const addresses = ['blob:a', 'blob:b']
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => addresses.shift()!)
  const release = vi.spyOn(URL, 'revokeObjectURL').mockImplementation(() => {})
  function Form() {
    const [file, setFile] = useState<File | null>()
    return (
      <FileField
        label="Ảnh"
        kind="image"
        value={file}
        onChange={setFile}
        stored="/storage/old.png"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        remove="Bỏ ảnh"
      />
    )
  }
  const { container } = render(<Form />)
  const getShownUrl = () => container.querySelector('img')?.getAttribute('src')
  expect(getShownUrl()).toBe('/storage/old.png')
  expect(screen.queryByRole('button', { name: 'Bỏ ảnh' })).toBeNull()
  await userEvent.upload(
    screen.getByLabelText('Ảnh'),
    new File(['1'], 'a.png', { type: 'image/png' }),
  )
  expect(getShownUrl()).toBe('blob:a')
  await userEvent.upload(
    screen.getByLabelText('Ảnh'),
    new File(['2'], 'b.png', { type: 'image/png' }),
  )
  expect(getShownUrl()).toBe('blob:b')
  expect(release).toHaveBeenCalledWith('blob:a')
  await userEvent.click(screen.getByRole('button', { name: 'Bỏ ảnh' }))
  expect(getShownUrl()).toBe('/storage/old.png')
  expect(release).toHaveBeenCalledWith('blob:b')
})
