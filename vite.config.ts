import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv } from 'vite'
import { serviceWorker } from './scripts/serviceWorker.ts'
import { thirdParties } from './scripts/thirdParties.ts'

export default defineConfig(({ mode }) => ({
  plugins: [react(), tailwindcss(), thirdParties(loadEnv(mode, '.', 'VITE_')), serviceWorker()],
  resolve: { tsconfigPaths: true },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      output: {
        // Each language's texts under its name: "vi-start", "vi".
        chunkFileNames: ({ facadeModuleId }) => {
          const texts = /\/i18n\/(.+)\/index\.ts$/.exec(facadeModuleId ?? '')?.[1]
          return `assets/${texts?.replace('/', '-') ?? '[name]'}-[hash].js`
        },
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'], priority: 1 },
            // Small pieces that many pages share: a request for each would keep a phone waiting longer than
            // their bytes do. What brings a library or much code along stays with the pages that use it.
            { name: 'icons', test: /lucide-react/, minShareCount: 2 },
            {
              name: 'kit',
              test: /src[\\/](api|session|ui)[\\/](?!Dialog|PlayerBar|charts|usePagedList|PageBar|KeepHeight|SearchField)/,
              minShareCount: 2,
            },
          ],
        },
      },
    },
  },
}))
