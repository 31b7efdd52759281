/*
 * Checks when the debounced field hands its text to its owner, with fake timers that stop just
 * before and exactly at the default delay of 500 ms. `Form` echoes each report back as `value`, as
 * an owner with state does; the last test plays the owner by hand with `rerender`.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { reportDebouncedInputs } from './debounced-input';
import { Input } from './input';
import { renderInKit } from './testing';

const onChange = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  onChange.mockClear();
});

function Form() {
  const [name, setName] = useState('');
  return (
    <Input.Debounced
      testID="field"
      value={name}
      onChange={(text) => {
        onChange(text);
        setName(text);
      }}
    />
  );
}

/** Past the report of the initial text, which every owner hears. */
function renderForm() {
  const form = renderInKit(<Form />);
  act(() => jest.advanceTimersByTime(500));
  onChange.mockClear();
  return form;
}

const type = (text: string) => fireEvent.changeText(screen.getByTestId('field'), text);
const wait = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

// The second letter comes at 400 ms and starts the delay anew, so the report is due at 900 ms, not
// at 500, and holds both letters.
test('reports once, when typing pauses', () => {
  renderForm();
  type('a');
  wait(400);
  type('ab');
  wait(499);
  expect(onChange).not.toHaveBeenCalled();
  wait(1);
  expect(onChange.mock.calls).toEqual([['ab']]);
});

// Each of these ends cancels the waiting timer as it reports, so another 1000 ms, twice the delay,
// bring no second call.
test.each([
  ['return', () => fireEvent(screen.getByTestId('field'), 'submitEditing')],
  ['leaving the field', () => fireEvent(screen.getByTestId('field'), 'blur')],
  ['the submit of its form', () => act(reportDebouncedInputs)],
])('%s reports the last letters at once, and only once', (_name, end) => {
  renderForm();
  type('secret');
  end();
  expect(onChange.mock.calls).toEqual([['secret']]);
  wait(1000);
  expect(onChange).toHaveBeenCalledTimes(1);
});

// Unmounting both clears the timer and takes the field out of the shared set, so neither waiting
// nor `reportDebouncedInputs` reaches it.
test('a field that goes away reports nothing more', () => {
  const { unmount } = renderForm();
  type('half a na');
  unmount();
  reportDebouncedInputs();
  wait(1000);
  expect(onChange).not.toHaveBeenCalled();
});

// 'new' is what the field reported last, so getting it back counts as an echo and 'newer' stays.
// The empty text differs from that report, so it is the owner's own change and replaces what was
// typed.
test('the text follows its owner, but an echo that comes late takes no letters away', () => {
  const field = (value: string) => <Input.Debounced testID="field" value={value} onChange={onChange} />;
  const { rerender } = renderInKit(field('old'));
  type('new');
  wait(500);
  type('newer');
  rerender(field('new'));
  expect(screen.getByTestId('field').props.value).toBe('newer');
  rerender(field(''));
  expect(screen.getByTestId('field').props.value).toBe('');
});
