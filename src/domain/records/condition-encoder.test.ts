/*
 * Checks what remains of a tree of conditions after one is deleted, by writing the tree out as
 * text and comparing that.
 */
import { ConditionEncoderP1 } from './condition-encoder';
import { Condition } from './formula';

/** "((C1 And C2) Or C3)" */
function write(node: unknown): string {
  if (!(node instanceof Condition)) return '';
  // A condition made with just an id has this left operand, which marks it as a leaf.
  if (node.leftOperand === 'always-true') return node.id;
  return `(${write(node.leftOperand)} ${node.comparator} ${write(node.rightOperand)})`;
}

function buildTree() {
  const encoder = new ConditionEncoderP1();
  encoder.addCondition(new Condition({ id: 'C1' }));
  encoder.addCondition(new Condition({ id: 'C2' }), 'And');
  const root = encoder.addCondition(new Condition({ id: 'C3' }), 'Or');
  // Joining nodes get no id in addCondition, so the root needs one before a row can delete it. C3
  // goes with it, as only its left side remains.
  root.id = 'root';
  return encoder;
}

test.each([
  ['nobody', '((C1 And C2) Or C3)'],
  ['C3', '(C1 And C2)'],
  ['C2', '(C1 Or C3)'],
  ['C1', '(C2 Or C3)'],
  ['root', '(C1 And C2)'],
])('deleting %s leaves %s', (id, expected) => {
  const encoder = buildTree();
  encoder.deleteCondition(id);
  expect(write(encoder.getConditions())).toBe(expected);
});

test('the only condition leaves nothing', () => {
  const encoder = new ConditionEncoderP1(new Condition({ id: 'C1' }));
  encoder.deleteCondition('C1');
  expect(encoder.getConditions()).toBeNull();
});
