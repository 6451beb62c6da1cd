namespace Pavuro.Engine;

/// <summary>Sounds that are turned up and down together.</summary>
public sealed class AudioGroup(string name)
{
    public string Name { get; } = name;

    public float Volume { get; set; } = 1;
}
