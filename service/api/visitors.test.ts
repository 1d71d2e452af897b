import { expect, test } from 'vitest';
import { all, db, transaction } from '../database/database';
import { keepVisitor } from './visitors';

test('the newest few thousand guests are remembered, and every user', () => {
  transaction(() => {
    for (let i = 1; i <= 6000; i++) keepVisitor(i === 3 ? 'user/2' : `client/${i}`);
  });
  const kept = all(db.selectFrom('visitors').select('name').orderBy('id')).map(({ name }) => name);
  expect(kept.filter((name) => name.startsWith('user/'))).toEqual(['user/1', 'user/2']);
  expect(kept.filter((name) => name.startsWith('client/'))).toEqual(
    Array.from({ length: 5000 }, (_, i) => `client/${i + 1001}`),
  );
});
