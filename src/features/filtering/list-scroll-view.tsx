import { createContext, type ReactNode, use, useState } from 'react';
import { ScrollView, type ScrollViewProps, View, type ViewProps, type ViewStyle } from 'react-native';

import { color, isWeb } from '@/ui';

interface Top {
  /** Scrolls away with the rows. */
  header: ReactNode;
  onHeaderLayout?: ViewProps['onLayout'];
  /** Stays at the top. */
  bar: ReactNode;
}

/** What stands above the rows of a list. */
export const ListTop = createContext<Top>({ header: null, bar: null });

/** The scroll view of a virtual list that has a `ListTop`. */
export function ListScrollView({ children, style, maintainVisibleContentPosition, ...props }: ScrollViewProps) {
  const { header, onHeaderLayout, bar } = use(ListTop);
  const [barHeight, setBarHeight] = useState(0);
  // A row that gets the focus by the Tab key doesn't stay under the bar.
  const roomForBar = isWeb && ({ scrollPaddingTop: barHeight } as ViewStyle);
  return (
    <ScrollView
      // The list hears of every step, and draws the rows that come into view.
      scrollEventThrottle={0.0001}
      {...props}
      style={[style, roomForBar]}
      stickyHeaderIndices={[1]}
      // The list keeps its place by its own first child, which follows these two.
      maintainVisibleContentPosition={
        maintainVisibleContentPosition && { ...maintainVisibleContentPosition, minIndexForVisible: 2 }
      }
    >
      <View onLayout={onHeaderLayout}>{header}</View>
      <View
        style={{ backgroundColor: color.shade0 }}
        onLayout={({ nativeEvent }) => setBarHeight(nativeEvent.layout.height)}
      >
        {bar}
      </View>
      {children}
    </ScrollView>
  );
}
