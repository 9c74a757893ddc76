/*
 * Collects the learner and administrator features for speaking, listening, flashcards,
 * conversations, topic study and writing in one array.
 */
import type { Feature } from '../http'
import { speakingTasks } from './tasks'
import { adminTasks } from './adminTasks'
import { exerciseImport } from './exerciseImport'
import { listening } from './listening'
import { adminListening } from './adminListening'
import { scoring } from './scoring'
import { flashcards } from './flashcards'
import { adminFlashcards } from './adminFlashcards'
import { rolePlays } from './conversations'
import { adminConversations } from './adminConversations'
import { topicStudy } from './topicStudy'
import { writingExercises } from './writings'

/**
 * Put a feature after those whose rows its `seed` reads, since a seed that filters an empty table
 * simply adds nothing.
 */
export const exerciseFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  speakingTasks,
  adminTasks,
  listening,
  exerciseImport,
  adminListening,
  scoring,
  flashcards,
  adminFlashcards,
  rolePlays,
  adminConversations,
  topicStudy,
  writingExercises,
]
