/*
 * Shows rows, cards, tiles and the empty state of a list, with short texts and with some that are
 * far too long. Rows and tiles that can be pressed share one counter, which the first row
 * displays. The rows to choose from share the chosen name instead. The cards and the empty state
 * only display what they are given.
 */
import Building from 'lucide-react-native/icons/building-2';
import Calendar from 'lucide-react-native/icons/calendar';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';

import { Card, ListEmptyItem, ListItem, Separator, Switch, Text, XStack, YStack } from '@/ui';
import { chosenState } from '@/ui/pressable';
import { CardBgColor, LocationCardListItem, TileCard } from '@/ui/tile-card';

import { Example, Group } from './examples';

/**
 * The names are React keys and the chosen value at once, so they must be unique. The first is
 * chosen at the start.
 */
const orders = ['Newest first', 'Oldest first'];
/**
 * Long enough to show how text wraps or is cut off. It serves as a row's text, three times over as
 * that row's description, and as a tile's label.
 */
const longName = 'Greengrocer and bakery at the old harbour, second floor, entrance from the courtyard';

export function ListExamples() {
  const [order, setOrder] = useState(orders[0]);
  // Presses on the tiles and on the row with the switch count too, though the number is shown only
  // in the first row.
  const [presses, setPresses] = useState(0);
  // The disabled row gets it as well, so a press that came through would show in the count.
  const press = () => setPresses(presses + 1);

  // In the rows to choose from, `chosenState` and the indicator both depend on `name === order`,
  // so what is announced and what is seen can't differ. The switch keeps its own state, apart from
  // the press handler of its row. The small tiles come from the entries of `CardBgColor`, so a new
  // colour appears here by itself. They show only an icon, so each is named after its colour:
  // `PURPLE` is read out as "purple".
  return (
    <Group name="Lists, cards and tiles">
      <Example about="List rows: with an icon and a hint, disabled, with a control of their own, not pressable">
        <YStack w="100%">
          <ListItem onPress={press}>
            <ListItem.Icon>
              <Building />
            </ListItem.Icon>
            <YStack f={1}>
              <ListItem.Title>Riverside Depot</ListItem.Title>
              <ListItem.Description>Pressed {presses} times</ListItem.Description>
            </YStack>
            <ListItem.HelperText>3 due</ListItem.HelperText>
            <ListItem.Icon>
              <ChevronRight />
            </ListItem.Icon>
          </ListItem>
          <Separator mx="$tw4" />
          <ListItem disabled onPress={press}>
            <ListItem.Text f={1}>Disabled</ListItem.Text>
          </ListItem>
          <Separator mx="$tw4" />
          <ListItem onPress={press}>
            <ListItem.Text f={1}>Default filter</ListItem.Text>
            <Switch size="$3" aria-label="Default filter">
              <Switch.Thumb />
            </Switch>
          </ListItem>
          <Separator mx="$tw4" />
          <ListItem>
            <YStack f={1}>
              <ListItem.Text>{longName}</ListItem.Text>
              <ListItem.Description>
                {longName}. {longName}. {longName}.
              </ListItem.Description>
            </YStack>
          </ListItem>
        </YStack>
      </Example>
      <Example about="Rows of which one is chosen">
        <YStack w="100%">
          {orders.map((name) => (
            <ListItem key={name} py={0} {...chosenState(name === order)} onPress={() => setOrder(name)}>
              <ListItem.Text px="$tw2" py="$tw4">
                {name}
              </ListItem.Text>
              {name === order && <ListItem.SelectIndicator />}
            </ListItem>
          ))}
        </YStack>
      </Example>
      <Example about="Cards, plain and raised">
        <Card f={1}>
          <Text bold>Plain</Text>
          <Text caption>On the page&apos;s own ground</Text>
        </Card>
        <Card f={1} elevate>
          <Text bold>Raised</Text>
          <Text caption>Above the page</Text>
        </Card>
      </Example>
      <Example about="Tiles: a site, and one with an icon of its own">
        <XStack w="100%">
          <LocationCardListItem label="Riverside Depot" count={4} color={CardBgColor.PURPLE} onPress={press} />
          <LocationCardListItem label={longName} count={128} color={CardBgColor.GREEN} onPress={press} />
        </XStack>
        <XStack w="100%">
          {Object.entries(CardBgColor).map(([name, colour]) => (
            <TileCard key={name} f={1} h={56} p="$tw2" bg={colour} aria-label={name.toLowerCase()} onPress={press}>
              <TileCard.HeaderIcon>
                <Calendar />
              </TileCard.HeaderIcon>
            </TileCard>
          ))}
        </XStack>
      </Example>
      <Example about="An empty list">
        <YStack w="100%">
          <ListEmptyItem height={40} title="No results found" description="Try searching with other words" />
        </YStack>
      </Example>
    </Group>
  );
}
