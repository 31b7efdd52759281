import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ReactNode } from 'react';

import { AlertDialog } from './alert-dialog';
import { color } from './tokens';

interface WarningDialogProps {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  description?: string;
  /** What stands below the description, its buttons last. */
  children: ReactNode;
}

/** The dialog that tells what stands in the way: a warning sign beside the title, the reason, and the way on. */
export function WarningDialog({ open, onOpenChange, title, description, children }: WarningDialogProps) {
  return (
    <AlertDialog open={open} onOpenChange={onOpenChange}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4" maw={480}>
          <AlertDialog.Header>
            <TriangleAlert color={color.secondary} />
            {/* Thai and Khmer have signs above and below their letters. */}
            <AlertDialog.Title f={1} lineHeight="$title">
              {title}
            </AlertDialog.Title>
          </AlertDialog.Header>
          {!!description && <AlertDialog.Description>{description}</AlertDialog.Description>}
          {children}
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
