import { readdirSync } from 'node:fs'
import { defineConfig } from 'oxlint'

/** The folders of `src` from top to bottom. Each folder may only import from those below it. */
const layers = [
  'testing',
  'app',
  'admin',
  'learner',
  'offline',
  'session',
  'ui',
  'i18n',
  'platform',
  'records',
  'api',
]

/** Folders that several features of the learner or admin pages share, from top to bottom. */
const shared = { learner: ['activity-kit'], admin: ['records', 'kit'] }

const forbidImports = (files, ...regexes) => ({
  files: [files],
  excludeFiles: ['**/*.test.*'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          { regex: '^\\.\\./\\.\\./', message: 'Write imports from further away as "@/…".' },
          ...regexes.map((regex) => ({
            regex,
            message: 'Imports go downward only: see the layers in ARCHITECTURE.md.',
          })),
        ],
      },
    ],
  },
})

const listFolders = (section) =>
  readdirSync(new URL(`src/${section}`, import.meta.url), { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name)

const layerRules = layers.flatMap((layer, depth) => {
  const upperLayers = layers.slice(0, depth)
  // Learner pages and admin pages don't import each other.
  if (layer === 'learner') upperLayers.push('admin')
  if (layer === 'admin') upperLayers.push('learner')
  const upward = upperLayers.length ? [`^(@|\\.\\.)/(${upperLayers.join('|')})/`] : []
  if (layer !== 'learner' && layer !== 'admin') return [forbidImports(`src/${layer}/**`, ...upward)]
  return listFolders(layer).map((feature) => {
    // The index is -1 for features, which are above all shared folders.
    const sharedIndex = shared[layer].indexOf(feature)
    const isBelow = (other) => shared[layer].indexOf(other) > sharedIndex
    const others = listFolders(layer).filter((other) => other !== feature && !isBelow(other))
    const sideways = others.length ? [`^(@/${layer}|\\.\\.)/(${others.join('|')})(/|$)`] : []
    return forbidImports(`src/${layer}/${feature}/**`, ...upward, ...sideways)
  })
})

export default defineConfig({
  plugins: ['typescript', 'unicorn', 'oxc', 'react', 'jsx-a11y', 'import', 'promise'],
  options: { typeAware: true },
  categories: { correctness: 'error' },
  env: { browser: true, es2024: true },
  ignorePatterns: ['dist', 'public', 'node_modules'],
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: false }],
    'react/rules-of-hooks': 'error',
    'react/exhaustive-deps': 'error',
    // Shared hooks keep the latest callback in a ref, and start to load in an effect.
    'react/refs': 'off',
    'react/set-state-in-effect': 'off',
    'jsx-a11y/prefer-tag-over-role': 'off',
    'typescript/no-unnecessary-type-assertion': 'error',
    'typescript/no-misused-promises': ['error', { checksVoidReturn: false }],
    // Ids and field names are inserted into texts on purpose.
    'typescript/no-base-to-string': 'off',
    'typescript/unbound-method': 'off',
    'typescript/no-floating-promises': [
      'error',
      {
        allowForKnownSafeCalls: ['NavigateFunction'].map((name) => ({
          from: 'package',
          name,
          package: 'react-router',
        })),
      },
    ],
  },
  overrides: layerRules,
})
