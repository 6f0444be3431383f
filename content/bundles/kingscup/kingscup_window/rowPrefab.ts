/**
 * Builds a prefab whose two components receive the same args, null by default.
 */
export const rowPrefab = (source: string) => ({
  params: { args: null },
  content: {
    components: {
      [source]: { args: '#params.args' },
      KingsCupTableRowViewController: { args: '#params.args' },
    },
  },
});
