namespace Pavuro.Client.Cosmetics;

/// <summary>The avatars that can be bought. Being built here.</summary>
public sealed class AvatarRepository;
