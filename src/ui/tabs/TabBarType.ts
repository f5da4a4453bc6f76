// The layouts of the default tab bar. They differ in the room after its last tab.

export const TabBarType = { L11_1_1: 0, L11_1_2: 1, L11_2_1: 2, L11_2_2: 3 } as const;
export type TabBarType = (typeof TabBarType)[keyof typeof TabBarType];
