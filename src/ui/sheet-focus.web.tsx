import { Dismissable } from '@tamagui/dismissable';
import { FocusScope } from '@tamagui/focus-scope';
import { type PropsWithChildren, useEffect, useRef } from 'react';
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

/** A control that vanishes takes the focus with it; the sheet picks it up, so that the next Tab goes on inside. */
function useFocusOfVanishedControls(isOpen: boolean) {
  const sheet = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (!isOpen || !sheet.current) {
      return;
    }
    const observer = new MutationObserver((changes) => {
      if (document.activeElement === document.body && changes.some(({ removedNodes }) => removedNodes.length > 0)) {
        sheet.current?.focus({ preventScroll: true });
      }
    });
    observer.observe(sheet.current, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [isOpen]);

  return sheet;
}

/**
 * Keeps the keyboard's focus in an open sheet, gives it back afterwards, and closes the sheet on Escape. A closed
 * sheet keeps its content, which then can't be reached.
 */
export function SheetFocus({ children, titleId }: PropsWithChildren<Props>) {
  const { open, hasFit, setOpen } = useSheet();
  const sheet = useFocusOfVanishedControls(open);
  return (
    <Dismissable forceUnmount={!open} onInteractOutside={preventDefault} onDismiss={() => setOpen(false)}>
      <FocusScope ref={sheet} enabled={open} trapped={open} loop onMountAutoFocus={focusSheet}>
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
