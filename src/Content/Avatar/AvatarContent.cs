/*
 * Fills the pool with avatar and modifier templates, adds an oxygen bar to the player's meters at
 * place 10, and offers a test scene.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class AvatarContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        AvatarTemplates.Fill(pool, touch);
        ModifierTemplates.Fill(pool);
    }

    internal override void FillPlay(PlayModeScreens screens) =>
        screens.PlayerMeters.Add(MeterScreens.Bar("oxygen", "#5BC8F5", bar => new GameMeterBreath { ProgressBar = bar }), at: 10);

    internal override IEnumerable<TestScene> Scenes => [new("Avatars", AvatarsScene.Build)];
}
