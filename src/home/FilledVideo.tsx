import { type VideoPlayer, VideoView } from 'expo-video';
import { StyleSheet } from 'react-native';

/** A film without controls that fills its place. */
export const FilledVideo = ({ player }: { player: VideoPlayer }) => (
  <VideoView
    player={player}
    nativeControls={false}
    playsInline={true}
    contentFit="cover"
    // Android can't put other surfaces over each other.
    surfaceType="textureView"
    style={styles.fill}
  />
);

const styles = StyleSheet.create({ fill: { position: 'absolute', width: '100%', height: '100%' } });
