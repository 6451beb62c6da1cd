namespace Pavuro.Client.Flow;

/// <summary>For builds without advertisements, like this one.</summary>
public sealed class DummyAdManager : IAdManager
{
    public AdConfigSettings? Settings { get; private set; }

    public void InitializeAdConfigSettings(AdConfigSettings settings) => Settings = settings;
}
