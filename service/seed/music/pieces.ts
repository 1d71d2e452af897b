import { readdirSync, readFileSync } from 'node:fs';
import { type Piece, readPiece } from './notation';

/** Path from the project's folder, in which the service runs. */
const folder = 'service/seed/music/pieces';

const textOf = (name: string) => readFileSync(`${folder}/${name}.txt`, 'utf8');

export const getPieceNames = () => readdirSync(folder).map((file) => file.replace('.txt', ''));

/** Reads the piece in a file of `pieces/`. `name` is the file's name without its ending, such as "greensleeves". */
export const loadPiece = (name: string): Piece => readPiece(textOf(name));

const heads = new Map<string, ReturnType<typeof readHead>>();

/** Reads the title and other facts of a piece, but not its notes. */
export function getPieceHeader(name: string) {
  const head = heads.get(name) ?? readHead(textOf(name));
  heads.set(name, head);
  return head;
}

function readHead(text: string) {
  const field = (label: string) => new RegExp(`^${label}: (.*)$`, 'm').exec(text)?.[1] ?? '';
  return {
    title: field('title'),
    composer: field('composer'),
    genres: field('genre').split(', '),
    difficulty: Number(field('difficulty')) as 1 | 2 | 3,
    description: field('description'),
  };
}
