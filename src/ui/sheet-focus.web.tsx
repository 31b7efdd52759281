import { Dismissable } from '@tamagui/dismissable';
import { FocusScope } from '@tamagui/focus-scope';
import { type PropsWithChildren } from 'react';
import { useSheet } from 'tamagui';

interface Props {
  titleId: string;
}

const preventDefault = (event: Event) => event.preventDefault();

function focusSheet(event: Event) {
  event.preventDefault();
  // Not the first field: that would raise a phone's keyboard.
  (event.target as HTMLElement).focus({ preventScroll: true });
}

/**
 * Keeps the keyboard's focus in an open sheet, gives it back afterwards, and closes the sheet on Escape. A closed
 * sheet keeps its content, which then can't be reached.
 */
export function SheetFocus({ children, titleId }: PropsWithChildren<Props>) {
  const { open, hasFit, setOpen } = useSheet();
  return (
    <Dismissable forceUnmount={!open} onInteractOutside={preventDefault} onDismiss={() => setOpen(false)}>
      <FocusScope enabled={open} trapped={open} loop onMountAutoFocus={focusSheet}>
        <div
          role="dialog"
          aria-modal={open}
          aria-labelledby={titleId}
          inert={!open}
          aria-hidden={!open}
          tabIndex={-1}
          style={{
            display: 'flex',
            flexDirection: 'column',
            minHeight: 0,
            outline: 'none',
            flex: hasFit ? undefined : 1,
          }}
        >
          {children}
        </div>
      </FocusScope>
    </Dismissable>
  );
}
