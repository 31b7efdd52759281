import { type PropsWithChildren, type ReactNode, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Sheet, View, XStack } from '@/ui';
import { plainText } from '@/ui/plain-look';

interface Props {
  maxLines?: number;
  /** The top of the sheet that shows all of it. */
  header: ReactNode;
}

/** Cuts what is longer than so many lines, and shows the whole in a sheet. */
export function ExpandableIssueMessage({ maxLines = 3, header, children }: PropsWithChildren<Props>) {
  const { LL } = useI18nContext();
  const [height, setHeight] = useState(0);
  const [isOpen, setIsOpen] = useState(false);
  const maxHeight = maxLines * plainText.lineHeight;
  return (
    <>
      <View mah={maxHeight} ov="hidden">
        <View fs={0} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
          {children}
        </View>
      </View>
      {/* Half a point may come from rounding. */}
      {height > maxHeight + 1 && (
        <Button variant="link" als="flex-start" px={0} onPress={() => setIsOpen(true)}>
          {LL.issue.issues.issueActivity.showMore()}
        </Button>
      )}
      {/* Not before: each message would carry one. */}
      {isOpen && (
        <Sheet modal open onOpenChange={setIsOpen} snapPointsMode="fit">
          <Sheet.Overlay />
          <Sheet.Frame>
            <XStack ai="center" jc="space-between" px="$tw4" pt="$tw4">
              {header}
              <Sheet.CloseButton />
            </XStack>
            <Sheet.ScrollView>
              <View p="$tw4">{children}</View>
            </Sheet.ScrollView>
          </Sheet.Frame>
        </Sheet>
      )}
    </>
  );
}
