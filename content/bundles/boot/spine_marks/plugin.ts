/** Checks of skeletons. In the console of a debug build: `vandrel.flags.toggle('debugScaleHighlight')`. */
import { Spine, vandrel } from '#game';
import { SpineScaleHighlight } from './SpineScaleHighlight';
import { markVertices } from './vertexMarks';

export function install(): void {
  Spine._checkProps = (node) => {
    if (vandrel.environment.isEditorScene()) return;
    markVertices(node);
    SpineScaleHighlight.watch(node);
  };
}

export function uninstall(): void {
  Spine._checkProps = undefined;
}
