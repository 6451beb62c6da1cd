namespace Pavuro.Client.Logic;

/// <summary>Watches whether the sound of an emitter may be heard.</summary>
public sealed class SoundEmitterActiveCheck : Component;
