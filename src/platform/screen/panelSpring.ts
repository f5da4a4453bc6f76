// How sheets and the drawer move by themselves. What leaves is quicker than what comes: it is in the way by then.

export const panelSpring = {
  enter: { stiffness: 300, damping: 30, mass: 0.8 },
  leave: { stiffness: 600, damping: 44, mass: 0.8 },
};
