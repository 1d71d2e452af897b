import { getStoreValue } from '@/store';
import { quizStoreChunk } from './quizStoreChunk';

export const quizHelpers = {
  /** How reports name the instruments that the user chose in the tour. */
  getUserInstrumentsFromTour() {
    const instruments = getStoreValue(quizStoreChunk.props.getQuizAnswersValues)['id37'] ?? [];
    return {
      ui: 'Practice',
      'params.key': instruments.map(() => 'instrument'),
      'params.value': instruments.map(() => 0),
      'params.str_value': instruments,
    };
  },
};
