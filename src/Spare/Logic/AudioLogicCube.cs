/*
 * Switches the sound components of one object on or off as a group, either through Play or with
 * the test keys.
 */
namespace Pavuro.Spare;

/// <summary>Switches all <see cref="AudioOnOffComponent"/>s of its object together.</summary>
public sealed class AudioLogicCube : Component
{
    AudioOnOffComponent[] audioOnOffComponents = [];

    /// <summary>For testing: Z switches on, X off.</summary>
    public bool TestKeys { get; set; }

    public void Play(bool on)
    {
        foreach (var component in audioOnOffComponents)
        {
            if (on)
                component.TurnOn();
            else
                component.TurnOff();
        }
    }

    /// <summary>
    /// Collected once, so components that are added to the object later aren't switched.
    /// </summary>
    protected override void OnCreate() => audioOnOffComponents = [.. Object.GetAll<AudioOnOffComponent>()];

    protected override void Update()
    {
        if (!TestKeys)
            return;
        if (Input.WentDown(Key.Z))
            Play(true);
        // Checked second, so off wins if both keys go down in the same frame.
        if (Input.WentDown(Key.X))
            Play(false);
    }
}
