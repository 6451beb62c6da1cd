/*
 * Hands a streamed sprite to the callback that its base class invokes.
 */
namespace Pavuro.Foundation;

public sealed class StreamedSpriteToCallback : StreamedAssetToCallback<Sprite>;
