export { startNotes } from '@platform';
