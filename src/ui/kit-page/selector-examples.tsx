/*
 * Draws the part of the kit page for choosing one value, several values or an option from a menu.
 * The rows are made up once when the module loads, in a short and a very long list, so that the
 * same selectors can be tried with 20 and with 2,000 rows. Each example keeps its own choice and
 * hands it back to its button or to a caption beside it, which shows that the choice has arrived.
 */
import Store from 'lucide-react-native/icons/store';
import { useState } from 'react';

import { Button, Text } from '@/ui';
import { MultiSelector } from '@/ui/multi-selector';
import { OptionMenu } from '@/ui/option-menu';
import { SingleSelector } from '@/ui/single-selector';

import { Example, Group } from './examples';

const names = ['Riverside Depot', 'Harbour Mall, north wing', 'Airport Kiosk', 'Old Town Pharmacy', 'Station Bakery'];

/**
 * Ids count from 1 and the names repeat after five, so the number at the end keeps titles apart:
 * place 7 takes name 7 % 5 = 2 and becomes "Airport Kiosk 8" with id 8. Every third row, from the
 * first one on, has a long description, the others an empty one, so both kinds of row stand in one
 * list.
 */
const makeSites = (count: number) =>
  Array.from({ length: count }, (_, place) => ({
    id: place + 1,
    title: `${names[place % names.length]} ${place + 1}`,
    description: place % 3 === 0 ? 'Open from 8:00 to 20:00. Ask for the key at the counter, and leave it there' : '',
  }));

const few = makeSites(20);
const many = makeSites(2000);
/**
 * The heading is a row like the others, marked by `isSectionTitle`. Its id is a word, so it can't
 * clash with the numbers 1 to 8 below it.
 */
const grouped = [{ id: 'north', title: 'North', isSectionTitle: true }, ...makeSites(8)];

const sheetTexts = {
  sheetHeaderProps: { title: 'Site', subtitle: 'Pick the site you want to filter.' },
  searchPlaceHolder: 'Search by site name',
  listEmptyProps: { title: 'No results found', description: 'Try searching with other words' },
};

export function SelectorExamples() {
  return (
    <Group name="Sheets to choose from">
      <Example about="Single selector: one value; the sheet closes with the choice">
        <ExampleSingleSelector name="One of 20" data={few} />
        <ExampleSingleSelector name="One of 2,000" data={many} />
      </Example>
      <Example about="Multi selector: several values, which are saved together">
        <ExampleMultiSelector name="Some of 20" data={few} />
        <ExampleMultiSelector name="Some of 2,000" data={many} />
        <ExampleMultiSelector name="Some of a group" data={grouped} isShort showSelectAll={false} />
        <ExampleMultiSelector name="Some that didn't arrive" data={[]} state="failed" showSelectAll={false} />
      </Example>
      <Example about="Option menu: a few options; a sheet on small touch screens, a list beside its button on others">
        <ExampleOptionMenu />
      </Example>
    </Group>
  );
}

function ExampleOptionMenu() {
  // Has to be the `value` of one of the options. The button shows this value and not the label, so
  // it reads "Quality: high".
  const [quality, setQuality] = useState('high');
  return (
    <OptionMenu
      title="Quality"
      trigger={<Button variant="outlined">{`Quality: ${quality}`}</Button>}
      value={quality}
      onSelect={setQuality}
      options={[
        { value: 'high', label: 'High', description: 'For prints and small letters' },
        { value: 'medium', label: 'Medium' },
        { value: 'low', label: 'Low', description: 'Sent sooner where the signal is weak' },
      ]}
    />
  );
}

function ExampleSingleSelector({ name, data }: { name: string; data: typeof few }) {
  const [isOpen, setIsOpen] = useState(false);
  // Holds the title, not the id. An empty string means that nothing has been chosen yet, and then
  // no caption is drawn.
  const [chosen, setChosen] = useState('');
  // Adds an icon to each row and disables the one with id 2, to show a row that can't be chosen
  // among others that can.
  const rows = data.map((row) => ({ ...row, icon: <Store size={16} />, disabled: row.id === 2 }));
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        {name}
      </Button>
      {!!chosen && <Text caption>{chosen}</Text>}
      <SingleSelector
        data={rows}
        isSheetOpen={isOpen}
        setIsSheetOpen={setIsOpen}
        onSheetOpenChange={setIsOpen}
        onSelectItem={({ title }) => setChosen(title)}
        sheetHeaderTitle="Site"
        searchPlaceHolder={sheetTexts.searchPlaceHolder}
        listEmptyTitle={sheetTexts.listEmptyProps.title}
        listEmptyDescription={sheetTexts.listEmptyProps.description}
      />
    </>
  );
}

/**
 * All but `name` is passed on to `MultiSelector` as it is. An `id` may be a word because of the
 * heading in `grouped`.
 */
interface MultiSelectorProps {
  name: string;
  data: { id: string | number; title: string; description?: string; isSectionTitle?: boolean }[];
  state?: 'failed';
  isShort?: boolean;
  showSelectAll?: boolean;
}

function ExampleMultiSelector({ name, ...props }: MultiSelectorProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Changes only on saving or clearing, and goes back in as the selection to start from. With
  // three saved ids the button reads "Some of 20: 3".
  const [ids, setIds] = useState<string[]>([]);
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        {ids.length > 0 ? `${name}: ${ids.length}` : name}
      </Button>
      <MultiSelector
        {...props}
        {...sheetTexts}
        isSheetOpen={isOpen}
        onSheetOpenChange={setIsOpen}
        initialSelectedId={ids}
        onSave={setIds}
        onClear={() => setIds([])}
      />
    </>
  );
}
