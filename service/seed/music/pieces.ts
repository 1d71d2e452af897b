import { readdirSync, readFileSync } from 'node:fs';
import { type Piece, readPiece } from './notation';

/** From the project's folder, where the service runs. */
const folder = 'service/seed/music/pieces';

const textOf = (name: string) => readFileSync(`${folder}/${name}.txt`, 'utf8');

export const getPieceNames = () => readdirSync(folder).map((file) => file.replace('.txt', ''));

/** "greensleeves" -> the piece as its text has it. */
export const findPiece = (name: string): Piece => readPiece(textOf(name));

const heads = new Map<string, ReturnType<typeof readHead>>();

/** What stands above the notes, without reading them. */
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
