import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { PlayScreen } from './PlayScreen'
import { TypeInfinityGameOverScreen } from './TypeInfinityGameOverScreen'
import { TypeInfinitySettingsScreen } from './TypeInfinitySettingsScreen'
import { useDisabledZoom } from './useKeyboard'
import { useTypingGame } from './useTypingGame'

export default function TypeInfinityGame() {
  const navigate = useNavigate()
  const leave = () => void navigate(addresses.minigames)
  const { screen, game, word, ...typing } = useTypingGame()
  useDisabledZoom()

  if (screen.name === 'playing' && game) {
    return (
      <PlayScreen
        game={game}
        word={word}
        onType={typing.enterText}
        onSubmit={typing.submit}
        onStop={() => void typing.stop()}
      />
    )
  }
  if (screen.name === 'gameOver') {
    return (
      <TypeInfinityGameOverScreen
        stats={screen.stats}
        onPlayAgain={typing.playAgain}
        onBack={leave}
      />
    )
  }
  return (
    <TypeInfinitySettingsScreen
      loading={typing.isStarting}
      error={screen.name === 'settings' ? screen.error : ''}
      onStart={(settings) => void typing.start(settings)}
      onBack={leave}
    />
  )
}
