export { warmUpNotation } from '@platform';
