/** How the data gets back to what it was when a piece of work on it fails. */

type Undo = () => void;

/** What the work under way has changed, the latest last, and the containers whose content is known from before. */
let journal: { undos: Undo[]; copied: Set<object> } | undefined;

export const isUndoable = () => journal !== undefined;

/** To be called before a change. */
export function recordUndo(undo: Undo) {
  if (!journal) throw new Error('Data is changed within a transaction only');
  journal.undos.push(undo);
}

function copy(content: object): Undo {
  if (content instanceof Map) {
    const entries = [...content] as [unknown, unknown][];
    return () => {
      Map.prototype.clear.call(content);
      for (const [key, value] of entries) Map.prototype.set.call(content, key, value);
    };
  }
  if (content instanceof Set) {
    const values = [...content] as unknown[];
    return () => {
      content.clear();
      for (const value of values) content.add(value);
    };
  }
  const before = Array.isArray(content) ? [...(content as unknown[])] : { ...content };
  return () => {
    for (const name of Object.keys(content)) Reflect.deleteProperty(content, name);
    if (Array.isArray(content)) content.length = 0;
    Object.assign(content, before);
  };
}

/** The same for an object, a list, a map or a set, in whatever way it is going to change. What it holds is not copied. */
export function recordContent(content: object) {
  if (journal?.copied.has(content)) return;
  recordUndo(copy(content));
  journal!.copied.add(content);
}

/** Does the work; when it throws, all is as before. */
export function undoable<Result>(work: () => Result): Result {
  const undos: Undo[] = [];
  journal = { undos, copied: new Set() };
  try {
    return work();
  } catch (error) {
    for (const undo of undos.reverse()) undo();
    throw error;
  } finally {
    journal = undefined;
  }
}
