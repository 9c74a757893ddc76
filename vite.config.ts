import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv } from 'vite'
import { serviceWorker } from './scripts/serviceWorker.ts'
import { thirdParties } from './scripts/thirdParties.ts'

export default defineConfig(({ mode }) => ({
  plugins: [react(), tailwindcss(), thirdParties(loadEnv(mode, '.', 'VITE_')), serviceWorker()],
  resolve: { tsconfigPaths: true },
  build: { target: 'es2022', chunkSizeWarningLimit: 700 },
}))
