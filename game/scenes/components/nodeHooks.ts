import { director, hooks, Node } from '#engine';
import { ComponentMap } from '../../media/ComponentMap';
import { getMovingNode } from '../../media/runningScene';
import { vandrel } from '../../vandrel';
import type { SceneComponent } from '../stage/SceneComponent';
import { AlignmentComponent } from './AlignmentComponent';
import type { SceneNode } from './sceneNode';

/** Whoever takes part in the placing of others on the screen is known to the scene. */
function tellScene(node: Node, tell: (scene: SceneComponent) => void): void {
  if (!node.avoidNode && !node.updateDynamicPosition) return;
  const scene = director.getRunningScene() as SceneNode | null;
  if (scene?.sceneComponent) tell(scene.sceneComponent);
}

/** Tells the components what the engine does with their nodes. Other rooms may listen too. */
const { childAdded, sizeChanged, entered, left } = hooks;

hooks.childAdded = (parent, child) => {
  childAdded(parent, child);
  ComponentMap.callHooks(child, 'onParented');
};

hooks.sizeChanged = (node) => {
  sizeChanged(node);
  for (const child of node.children) ComponentMap.callHooks(child, 'onParentSizeChanged');
  for (const part of node.protectedChildren) ComponentMap.callHooks(part, 'onParentSizeChanged');
};

hooks.entered = (node) => {
  entered(node);
  tellScene(node, (scene) => {
    if (node.avoidNode) scene.addAvoidNode(node);
    if (node.updateDynamicPosition) scene.addDynamicNode(node);
  });
};

hooks.left = (node) => {
  left(node);
  tellScene(node, (scene) => {
    if (node.avoidNode) scene.removeAvoidNode(node);
    if (node.updateDynamicPosition) scene.removeDynamicNode(node);
  });
};

hooks.align = (node, alignment) => {
  const component = ComponentMap.get(node, AlignmentComponent);
  if (component) component.setAlignment(alignment);
  else ComponentMap.attach(node, new AlignmentComponent({ alignment }));
};

hooks.alignAgain = (node) => ComponentMap.get(node, AlignmentComponent)?.apply();

hooks.reused = (object) => {
  if (object instanceof Node) ComponentMap.detach(object, AlignmentComponent);
};

hooks.layoutMode = () => vandrel.resolution.mode;

hooks.movingNode = (node) => getMovingNode(node) ?? null;

hooks.isSceneRoot = (node) => 'sceneComponent' in node;
