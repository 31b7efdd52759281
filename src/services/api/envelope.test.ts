import { failureText } from './envelope';

test.each([
  [{ message: 'Too late', error: 'other' }, 'Too late'],
  [{ message: '', error: 'Too late' }, 'Too late'],
  [{ message: '', error: { message: 'Too late' } }, 'Too late'],
  [{ error: { message: '' } }, undefined],
  [{ error: 5 }, undefined],
  [{ error: null }, undefined],
  ['<html>Bad gateway</html>', undefined],
  [null, undefined],
])('%j', (body, text) => expect(failureText(body)).toBe(text));
