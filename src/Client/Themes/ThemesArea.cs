using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Sky, water and gravity.</summary>
public sealed class ThemesArea : GameArea
{
    public override void Reset() => ThemeRepository.Clear();
}
