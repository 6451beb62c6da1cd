namespace Pavuro.Client.Avatar;

/// <summary>Lets a body flash when its health changes.</summary>
public sealed class AvatarBlinker : BlinkerBase;
