namespace Pavuro.Client.Avatar;

/// <summary>What is seen on an avatar while something acts on it.</summary>
public abstract class AvatarModifier : Component;
