/** What a phone has to know of who sounds. */

interface Sounding {
  pause(): void;
}

let last: Sounding | undefined;

/** One thing sounds at a time: whoever begins pauses what sounded before. */
export function takeTurn(sounding: Sounding) {
  const before = last;
  last = sounding;
  if (before !== sounding) before?.pause();
}
