import CircleX from 'lucide-react-native/icons/circle-x';
import SearchGlyph from 'lucide-react-native/icons/search';
import { type ComponentProps, type ComponentRef, memo, useRef } from 'react';
import { type StyleProp, type ViewStyle } from 'react-native';
import { createStyledContext, getTokenValue, styled, withStaticProperties, XStack } from 'tamagui';

import { Input } from './input';
import { PressableIcon } from './pressable';
import { useSpokenNames } from './spoken-names';
import { color } from './tokens';

const SearchContext = createStyledContext({ value: '', disabled: false });

const SearchFrame = styled(XStack, {
  name: 'Search',
  context: SearchContext,
  alignItems: 'center',
  backgroundColor: '$neutralGray100',
  paddingHorizontal: '$tw4',
  borderRadius: '$tw6',

  variants: {
    disabled: { true: { backgroundColor: '$neutralGray50' } },
  } as const,
});

function SearchInput(props: ComponentProps<typeof Input>) {
  return (
    <Input
      f={1}
      type="search"
      fontFamily="$body"
      fontWeight="$regular"
      bg="$neutralGray100"
      px={0}
      py="$tw2.5"
      placeholderTextColor="$neutralGray500"
      borderWidth={0}
      focusStyle={{ borderWidth: 0 }}
      color={props.disabled ? '$neutralGray400' : '$neutralGray800'}
      // On a narrow phone the placeholder has no room.
      $platform-web={{ textOverflow: 'ellipsis' }}
      {...props}
    />
  );
}

const iconSize = () => getTokenValue('$tw3.5', 'size');

function SearchIcon({ style, ...props }: ComponentProps<typeof SearchGlyph> & { style?: StyleProp<ViewStyle> }) {
  const { disabled } = SearchContext.useStyledContext();
  return (
    <SearchGlyph
      size={iconSize()}
      {...(disabled && { color: color.neutralGray400 })}
      {...props}
      style={[{ marginRight: 8 }, style]}
    />
  );
}

const ClearButton = styled(PressableIcon, {
  borderRadius: '$tw6',
  padding: '$tw2',
});

function SearchClear(props: ComponentProps<typeof ClearButton>) {
  const { value, disabled } = SearchContext.useStyledContext();
  const names = useSpokenNames();
  if (!value) {
    return null;
  }
  return (
    <ClearButton aria-label={names.clearSearch} disabled={disabled} {...props}>
      <CircleX size={iconSize()} color={disabled ? color.neutralGray400 : color.neutralGray800} />
    </ClearButton>
  );
}

/** The search field of lists. The owner holds its text and gives it to `Search.Props`. */
export const Search = withStaticProperties(SearchFrame, {
  Props: SearchContext.Provider,
  Input: SearchInput,
  Icon: SearchIcon,
  Clear: SearchClear,
});

interface SearchBarProps {
  search: string;
  onSearch: (text: string) => void;
  placeholder?: string;
  autoFocus?: boolean;
}

/** What a search finds is drawn without it. */
export const SearchBar = memo(function SearchBar({ search, onSearch, placeholder, autoFocus }: SearchBarProps) {
  const names = useSpokenNames();
  const field = useRef<ComponentRef<typeof Input>>(null);
  const clear = () => {
    onSearch('');
    // The pressed button disappears, and the focus with it.
    field.current?.focus();
  };
  return (
    <Search.Props value={search}>
      <Search mx="$tw4" px="$tw4">
        <Search.Icon />
        <Search.Input
          ref={field}
          autoFocus={autoFocus}
          placeholder={placeholder}
          aria-label={placeholder || names.search}
          value={search}
          onChangeText={onSearch}
        />
        <Search.Clear onPress={clear} />
      </Search>
    </Search.Props>
  );
});
