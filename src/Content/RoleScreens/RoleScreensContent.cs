/*
 * Adds the role screens and their world object to the game's content. The template pool gets a
 * plate with a rim to stand on, play mode gets the screens and one more box among its death steps,
 * and the samples are passed on from RoleScreens unchanged.
 */
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class RoleScreensContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => pool.Add<QBAvatarSpawnRoleCreator>(RoleCreator());

    internal override void FillPlay(PlayModeScreens screens)
    {
        RoleScreens.AddTo(screens);
        screens.DeathSteps.Add(new Box("FreeTry") { Components = { new TierTrialEnd() } });
    }

    internal override IEnumerable<Sample> Samples => RoleScreens.Samples;

    static QBAvatarSpawnRoleCreatorObject RoleCreator()
    {
        var plate = MeshBuilder.Object("Plate", Form.Tube(Paint.White, 1, 0.12f).At(0, 0.08f));
        // The tint needs the plate's renderer, so the plate must exist first.
        var tint = plate.Add(new SpawnRolePlateTintObject { MeshRenderer = plate.Get<MeshRenderer>()! });
        var rim = MeshBuilder.Object("Rim",
            Form.Tube(Paint.Bark, 1.1f, 0.1f).At(0, 0.05f),
            Form.Ring(Paint.Gold, 1, 0.05f).At(0, 0.12f));
        var anchor = Kit.UseAnchor();
        return Kit.Thing("RoleCreator", new QBAvatarSpawnRoleCreatorObject { SpawnPlate = tint, UseInteractionRotator = anchor },
            Kit.Box(2.2f, 0.2f, 2.2f, new(0, 0.1f, 0)), rim, plate, anchor);
    }
}
