/*
 * Tests how the password rules add up to a strength.
 */
import { expect, test } from 'vitest';
import { passwordStrongType, validatePasswordRules } from './passwordRules';

// 'Abc1_de' meets all four character rules but has only 7 characters. An emoji counts as two:
// 'abcdef🎹' has length 8, 'abcde🎹' only 7.
test.each([
  ['', 'weak'],
  ['Abc1_de', 'weak'],
  ['Abc1_def', 'strong'],
  ['abcdefgh', 'weak'],
  ['abcdefg1', 'normal'],
  ['Abcdefg1', 'normal'],
  ['ABCDEFGH 1', 'normal'],
  ['abcdefgé', 'normal'],
  ['ÉÉÉÉÉÉÉÉ', 'weak'],
  ['abcdef🎹', 'normal'],
  ['abcde🎹', 'weak'],
])('the password "%s" is %s', (password, strength) => {
  expect(passwordStrongType(validatePasswordRules(password))).toBe(strength);
});

test('a password rule that is left out counts as broken', () => {
  const { passwordNumber: _, ...rules } = validatePasswordRules('Abc1_def');
  expect(passwordStrongType(rules)).toBe('normal');
});
