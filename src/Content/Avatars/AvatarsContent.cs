/*
 * Connects avatars to the game: templates for the pool, an oxygen meter for the play screens, and
 * a test scene.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

sealed class AvatarsContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        AvatarTemplates.Fill(pool, touch);
        ModifierTemplates.Fill(pool);
    }

    internal override void FillPlay(PlayModeScreens screens)
    {
        // Touch screens have a button with an icon for it.
        var up = screens.IsTouch ? null : new Row("Up") { Spacing = Look.Small,
            Children = { Pieces.KeyCap(KeyNames.Of(PavuroControls.Jump)), new Label { Text = "up", Color = Look.Text } } };
        // The meter refers to the same row that becomes its child below. On touch screens the row
        // is null, so WayUp is null too and nothing is added.
        var breath = MeterScreens.Bar("oxygen", "#5BC8F5", bar => new GameMeterBreath { ProgressBar = bar, WayUp = up });
        if (up != null)
            breath.Children.Add(up);
        screens.PlayerMeters.Add(breath, at: 10);
    }

    internal override IEnumerable<TestScene> Scenes => [new("Avatars", AvatarsScene.Build)];
}
