/*
 * Connects the theme windows to build mode: it registers the controller with its three window
 * templates, adds a tool button that opens them, and offers a sample of the settings window.
 */
using Pavuro.Client.Themes;
using Pavuro.Client.ThemeScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

sealed class ThemeScreensContent : ModuleContent
{
    internal override void FillBuilding(EditModeScreens screens)
    {
        screens.Add(new ThemeMenuController { SelectionTemplate = ThemeScreens.Selection(), SettingsTemplate = ThemeScreens.Settings(),
            PreviewTemplate = ThemeScreens.Preview() });
        // The component is looked up on click, so it can be added afterwards.
        var button = EditScreens.Button("themes", TM.N_("Theme options"), clicked => clicked.Get<ThemeMenuButton>()?.Open());
        button.Add(new ThemeMenuButton());
        screens.WorldTools.Add(button, at: 50);
    }

    internal override IEnumerable<Sample> Samples =>
    [
        new("Theme settings", () => ThemeScreens.Settings().Object, UIPushOption.None,
            static window =>
            {
                // Works on a copy, and begins the theme before the menu reads it.
                var theme = ThemeTemplates.Create().First().Object.Copy().Get<Theme>()!;
                theme.Begin([]);
                window.Get<ThemeSettingsMenu>()!.Initialize(theme);
            }),
    ];
}
