namespace Pavuro.Foundation;

/// <summary>How an <see cref="AudioOnOffComponent"/> begins.</summary>
public enum StartLoop
{
    None = 0,
    Off = 1,
    On = 2,
}
