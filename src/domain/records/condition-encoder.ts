import { type Comparator } from '@/domain/records/enums/rule-conditions';

import { Condition, type ConditionNode } from './formula';

const isNode = (operand: unknown): operand is ConditionNode => typeof operand === 'object' && operand !== null;

const getId = (operand: unknown) => (isNode(operand) && operand.id) || '';

/**
 * Builds a tree of conditions one by one: each joins all those before it, which stand on its left.
 * The tree is made of the caller's own nodes, and deleting changes them.
 */
export class ConditionEncoderP1 {
  rootNode: ConditionNode | null;

  constructor(rootNode?: ConditionNode | null) {
    this.rootNode = rootNode ?? null;
  }

  getConditions(): ConditionNode | null {
    return this.rootNode;
  }

  /** `comparator` joins the condition to the tree; the first one needs none. */
  addCondition(condition: ConditionNode, comparator?: Comparator): ConditionNode {
    this.rootNode = this.rootNode
      ? new Condition({ leftOperand: this.rootNode, comparator, rightOperand: condition })
      : condition;
    return this.rootNode;
  }

  /** The first one with this id, from the last added condition to the first. */
  deleteCondition(id: string): void {
    if (this.rootNode) this.rootNode = this.deleteConditionNode(id, this.rootNode);
  }

  /** Returns what takes the node's place. */
  deleteConditionNode(id: string, node: unknown): ConditionNode | null {
    if (!isNode(node)) return null;
    const { leftOperand, rightOperand } = node;
    if (getId(node) === id || getId(rightOperand) === id) return isNode(leftOperand) ? leftOperand : null;
    if (isNode(leftOperand)) {
      node.leftOperand = this.deleteConditionNode(id, leftOperand);
      if (!node.leftOperand && rightOperand) return rightOperand as ConditionNode;
    }
    return node;
  }
}
