// The stores that live as long as the signed-in user's screens.

/** Empty here: whoever makes a store declares it by merging into this interface, so that core names no screen. */
export interface StoreContext {}
