namespace Pavuro.Foundation;

/// <summary>One direction of a touch control, for those who read it by its name.</summary>
public sealed class VirtualAxis(string name)
{
    public string Name { get; } = name;

    public float Value { get; set; }
}
