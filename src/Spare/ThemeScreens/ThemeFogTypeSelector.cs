/*
 * Keeps an index into a fixed table of modes. Initialize sets it from a stored value without
 * reporting, while the two step methods move it, update the name and report the new mode.
 */
using Pavuro.Client.Editor;

namespace Pavuro.Spare;

/// <summary>Cycles through the modes in which fog gets denser with distance.</summary>
public sealed class ThemeFogTypeSelector : SettingsWidget
{
    static readonly (FogMode Mode, string Name)[] modes =
        [(FogMode.Exponential, TM.N_("Light")), (FogMode.ExponentialSquared, TM.N_("Heavy"))];

    int index;

    /// <summary>Name of the current mode.</summary>
    public required Text ModeName { get; set; }

    /// <param name="value">A <see cref="FogMode"/>.</param>
    public void Initialize(string key, string text, int value)
    {
        Begin(key, text);
        index = Array.FindIndex(modes, mode => (int)mode.Mode == value);
        if (index < 0)
        {
            Log.Error("Fog mode is outside expected range.");
            index = 0;
        }
        Show();
    }

    public void Increment() => Step(1);

    public void Decrement() => Step(-1);

    void Step(int step)
    {
        // Adding the length keeps the sum from going negative: from index 0, a step of -1 gives (0
        // - 1 + 2) % 2 = 1.
        index = (index + step + modes.Length) % modes.Length;
        Show();
        Report((int)modes[index].Mode);
    }

    void Show() => ModeName.Value = TM._(modes[index].Name);
}
