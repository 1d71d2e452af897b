import { createUUID } from '@platform';
import { getStoreValue, store, watchPerson } from '@/store';
import { maskForm } from './apiLogger';
import { apiStoreChunk, type OpenChange } from './apiStoreChunk';
import { apiEndpoints } from './endpoints';
import { findSentDraft } from './patterns/drafts';
import { isFinalRefusal, isResponse } from './responses';

const { getOpenChanges, getSecretChanges } = apiStoreChunk.props;
const { setOpenChanges, setSecretChanges } = apiStoreChunk.actions;

export const isChange = (method: string) => ['POST', 'PUT', 'DELETE'].includes(method);

interface Sent {
  method: string;
  /** Without the token. */
  url: string;
  body?: string;
}

/** They don't say what is changed: the second is the comment that comes with a rating. */
const otherIds = ['device_id', 'score_comment_id'];

/** The path and the ids among the fields: of two changes of one thing, the later one counts. */
function getSubject({ url, body }: Sent) {
  const { pathname, searchParams } = new URL(url);
  const fields = [...searchParams, ...new URLSearchParams(body)];
  const ids = fields.filter(([name]) => /(^|_)id$/.test(name) && !otherIds.includes(name));
  return [pathname, ...ids.map((field) => field.join('=')).sort()].join(' ');
}

function getOutcome(end: unknown) {
  if (end === undefined || end instanceof Error) return 'lost';
  if (!isResponse(end) || end.ok) return 'taken';
  return isFinalRefusal(end) ? 'refused' : 'lost';
}

/** Each POST there makes one more thing, whatever else has been sent. */
const creating = [
  apiEndpoints.commentsEndpoint,
  apiEndpoints.courseCommentEndpoint,
  apiEndpoints.ebookCommentEndpoint,
  apiEndpoints.setCollectionEndpoint,
];
const getPath = ({ subject }: OpenChange) => subject.split(' ', 1)[0]!;
const isCreation = (change: OpenChange) =>
  change.content.startsWith('POST') && creating.some((path) => getPath(change).endsWith(path));

function isOvertaken(other: OpenChange, own: OpenChange) {
  if (!isCreation(other)) return other.subject === own.subject;
  // What has been deleted may be what the other one made: nobody here knows the id that it got.
  return own.content.startsWith('DELETE') && getPath(other) === getPath(own);
}

/** What is left open after a change has ended. One that it has overtaken must be done again when it's sent again. */
function close(changes: OpenChange[], own: OpenChange, end: unknown) {
  const outcome = getOutcome(end);
  const others = changes.filter((other) => other.id !== own.id && (outcome === 'refused' || !isOvertaken(other, own)));
  return outcome === 'lost' ? [...others, own] : others;
}

/**
 * The service does a change once, however often it comes under one key. The key belongs to what is sent, until the
 * service has answered for good: the repeats of a call carry it, and so does a form that the user sends again as it was,
 * also after a restart.
 */
export async function callUnderKey<Answer>(sent: Sent, call: (key?: string) => Promise<Answer>) {
  if (!isChange(sent.method)) return call();
  const content = Object.values(sent).join('&');
  // What has a password in it isn't written to the device.
  const hasSecrets = maskForm(content) !== content;
  const [get, set] = hasSecrets ? [getSecretChanges, setSecretChanges] : [getOpenChanges, setOpenChanges];
  const changes = getStoreValue(get);
  const draftId = getStoreValue(findSentDraft(new URLSearchParams(sent.body).get('body')))?.id;
  const known = changes.find((other) => other.content === content && other.draftId === draftId);
  const own = known ?? { id: createUUID(), subject: getSubject(sent), content, draftId };
  if (!known) store.dispatch(set([...changes, own]));

  const isSamePerson = watchPerson();
  function endWith(end: unknown) {
    if (isSamePerson()) store.dispatch(set(close(getStoreValue(get), own, end)));
  }

  try {
    const answer = await call(`"${own.id}"`);
    endWith(answer);
    return answer;
  } catch (error) {
    endWith(error);
    throw error;
  }
}
