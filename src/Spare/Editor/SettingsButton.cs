using Pavuro.Client.Editor;

namespace Pavuro.Spare;

/// <summary>Sets one number with a click.</summary>
public sealed class SettingsButton : SettingsWidget
{
    /// <summary>The template names it.</summary>
    public Button? Button { get; set; }

    public void Initialize(string key, string text, int value)
    {
        Begin(key, text);
        Button!.Clicked += () => Report(value);
    }
}
