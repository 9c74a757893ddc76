interface DragonLevel {
  title: string
  description: string
  /** In pixels per frame. */
  enemySpeed: number
  enemySpawnRate: number
  /** Number of kills that wins the level. */
  enemiesPerLevel: number
  enemyTypes: string[]
  enemyColors: string[]
}

export const levels: DragonLevel[] = [
  {
    title: 'Sky Patrol',
    description: 'Defend against flying dragons!',
    enemySpeed: 2,
    enemySpawnRate: 2000,
    enemiesPerLevel: 15,
    enemyTypes: ['🐉', '🦅', '🦇'],
    enemyColors: ['#dc2626', '#2563eb', '#9333ea'],
  },
  {
    title: 'Storm Warriors',
    description: 'Face the storm dragons!',
    enemySpeed: 2.5,
    enemySpawnRate: 1800,
    enemiesPerLevel: 20,
    enemyTypes: ['🐲', '🦈', '👹'],
    enemyColors: ['#16a34a', '#0891b2', '#ea580c'],
  },
  {
    title: 'Dragon Lord',
    description: 'Battle the ancient dragon lords!',
    enemySpeed: 3,
    enemySpawnRate: 1500,
    enemiesPerLevel: 25,
    enemyTypes: ['🐉', '👺', '🦖'],
    enemyColors: ['#dc2626', '#9333ea', '#ca8a04'],
  },
]

export const powerUps = {
  health: { icon: '❤️', color: '#be123c', badge: '' },
  doubleShot: { icon: '⚡', color: '#a16207', badge: '⚡ Double Shot' },
  doubleDamage: { icon: '💥', color: '#c2410c', badge: '💥 Double Damage' },
  shield: { icon: '🛡️', color: '#1d4ed8', badge: '🛡️ Shield' },
}
export type PowerUpType = keyof typeof powerUps
