/*
 * Draws the part of the kit page for headings, text sizes, weights and colours. The texts are
 * written out, while the colour fields come from lists of token names.
 */
import { Caption, color, H1, H3, Text, Title, XStack, YStack } from '@/ui';

import { Example, Group } from './examples';

/**
 * Each scale is joined with each step to a key of `color`, such as "neutralGray" and 50 to
 * `neutralGray50`, which gives 4 rows of 10 fields. `as const` keeps the exact names, so that a
 * key without a colour fails the type check.
 */
const scales = ['neutralGray', 'primary', 'secondary', 'tertiary'] as const;
const steps = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900] as const;
/**
 * In the order of the words above the example: green is fine, red wrong, yellow watch out, orange
 * urgent.
 */
const indicators = ['indicatorGreen', 'indicatorRed', 'indicatorYellow', 'indicatorOrange'] as const;

export function TextExamples() {
  return (
    <Group name="Text and colour">
      <Example about="Headings: a page, a part of it, a sheet or a bar, a caption">
        <H1>H1</H1>
        <H3>H3</H3>
        <Title>Title</Title>
        <Caption>Caption</Caption>
      </Example>
      <Example about="Text in its sizes: subheading, title, body (without a name), caption">
        <Text subheading>Subheading</Text>
        <Text title>Title</Text>
        <Text>Body</Text>
        <Text caption>Caption</Text>
      </Example>
      <Example about="Text in its weights and colours">
        <Text bold>Bold</Text>
        <Text fontWeight="$medium">Medium</Text>
        <Text fontWeight="$extraBold">Extra bold</Text>
        <Text fontStyle="italic">Italic</Text>
        <Text gray>Gray</Text>
        <Text red>Red</Text>
      </Example>
      <Example about="The colour scales, from 50 to 900">
        <YStack w="100%" gap="$tw1">
          {scales.map((scale) => (
            <XStack key={scale}>
              {steps.map((step) => (
                <YStack key={step} f={1} h={28} bg={color[`${scale}${step}`]} />
              ))}
            </XStack>
          ))}
        </YStack>
      </Example>
      <Example about="Indicators: fine, wrong, watch out, urgent">
        {indicators.map((name) => (
          <YStack key={name} w={28} h={28} br="$tw1" bg={color[name]} />
        ))}
      </Example>
    </Group>
  );
}
