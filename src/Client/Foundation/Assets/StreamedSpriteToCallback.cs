/*
 * Closes the generic streaming component over Sprite and adds no members of its own.
 */
namespace Pavuro.Client.Foundation;

public sealed class StreamedSpriteToCallback : StreamedAssetToCallback<Sprite>;
