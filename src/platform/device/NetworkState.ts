// Whether the device has a network.

export interface NetworkStatus {
  isConnected: boolean;
}

export interface NetworkState {
  fetch(): Promise<NetworkStatus>;
  subscribe(listener: (status: NetworkStatus) => void): () => void;
}
