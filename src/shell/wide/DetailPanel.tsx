// In a wide window, shows a task or a diary day beside the tabs.
export const DetailPanel = () => null;
