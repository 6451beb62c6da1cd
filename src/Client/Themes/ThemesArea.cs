using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Sky, water and gravity.</summary>
public sealed class ThemesArea : GameArea
{
    public override void Register(ServerMessages messages) => messages.OnAnswer<GetThemesData, ThemesAnswer>(answer =>
        ThemeSelection.CallbackHandler.OnThemeDataReceived?.Invoke(answer.IsDone ? answer.Values.Themes : []));

    public override void Reset() => ThemeRepository.Clear();
}
