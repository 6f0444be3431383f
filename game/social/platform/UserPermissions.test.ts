import { expect, test } from 'vitest';
import { UserPermissions } from './UserPermissions';

test('the next question comes when the one before is answered, and only one', () => {
  const permissions = new UserPermissions();
  const asked: string[] = [];
  const answers: (() => void)[] = [];
  for (const name of ['ads', 'pushes', 'more']) {
    permissions.queuePermission((next) => {
      asked.push(name);
      answers.push(next);
    });
  }
  expect(asked).toEqual(['ads']);
  answers[0]!();
  answers[0]!();
  expect(asked).toEqual(['ads', 'pushes']);
});
