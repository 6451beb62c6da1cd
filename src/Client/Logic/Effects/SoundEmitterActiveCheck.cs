namespace Pavuro.Client.Logic;

/// <summary>Lets an emitter begin as soon as its object is active, and then goes.</summary>
public sealed class SoundEmitterActiveCheck : Component
{
    public SoundEmitterBase? Emitter { get; set; }

    protected override void Update()
    {
        if (Emitter is null)
            return;
        Emitter.UpdateSound();
        Destroy();
    }
}
