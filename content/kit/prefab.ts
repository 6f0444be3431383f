/** For prefabs that are written as scripts. */

export const CENTRED = {
  AlignmentComponent: { alignment: { x: { align: 'center' }, y: { align: 'center' } } },
};

/** The usual frame with title and cross around a window that sells. Its property source and controller get `view` and `args`. */
export function offerWindow(name: string, params: object, components: Record<string, object> = {}) {
  const given = { view: '#params.view', args: '#params.args' };
  const source = `${name}PropertySource`;
  return {
    params: { args: null, view: null },
    content: {
      type: 'prefab',
      src: { bundle: 'windows', json: 'window_with_bg_prefab_json' },
      components: {
        ...components,
        [source]: { ...given, ...components[source] },
        [`${name}Controller`]: given,
      },
      params: {
        view: '#params.view',
        name,
        title: `#${source}.getTitle`,
        decors: true,
        ...params,
      },
    },
  };
}
