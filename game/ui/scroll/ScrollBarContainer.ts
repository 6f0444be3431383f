import { Node } from '#engine';

/** The node that holds the bars of one scroll view. */
export class ScrollBarContainer extends Node {}
