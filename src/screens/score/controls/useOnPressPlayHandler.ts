/*
 * Gives components `pressPlay` as a handler connected to the store.
 */
import { pressPlay } from '@/modules/score/pressPlay';
import { useActions } from '@/store';

export const useOnPressPlayHandler = () => useActions({ pressPlay }).pressPlay;
