using Pavuro.Client.Flow;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

sealed class FlowContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => pool.Add<QBAvatarSpawnRoleCreator>(RoleCreator());

    internal override void FillGame(SceneObject root, List<SceneObject> others) => others.Add(JoiningScreens.Joining());

    internal override void FillScreens(ModeScreens screens) => AdScreens.AddTo(screens);

    internal override void FillPlay(PlayModeScreens screens)
    {
        LobbyScreens.AddTo(screens);
        RoundScreens.AddTo(screens);
        RoleScreens.AddTo(screens);
        DeathScreens.AddTo(screens);
        PromotionScreens.AddTo(screens);
    }

    internal override void FillBuilding(EditModeScreens screens) => screens.WorldTools.Add(
        KeyScreens.ShownBy(EditScreens.Button("movement-keys", TM.N_("Controls"), static _ => { }), forBuilding: true), at: 85);

    internal override IEnumerable<TestScene> Scenes => [new("Ads", AdsScene.Build)];

    internal override IEnumerable<Sample> Samples =>
        [.. LobbyScreens.Samples, .. KeyScreens.Samples, .. TouchScreens.Samples, .. RoundScreens.Samples, .. RoleScreens.Samples,
            .. DeathScreens.Samples, .. PlayScreens.Samples, .. AdScreens.Samples, .. PromotionScreens.Samples];

    static QBAvatarSpawnRoleCreatorObject RoleCreator()
    {
        var plate = Toy.Object("Plate", Form.Tube(Paint.White, 1, 0.12f).At(0, 0.08f));
        var tint = plate.Add(new SpawnRolePlateTintObject { MeshRenderer = plate.Get<MeshRenderer>()! });
        var rim = Toy.Object("Rim",
            Form.Tube(Paint.Bark, 1.1f, 0.1f).At(0, 0.05f),
            Form.Ring(Paint.Gold, 1, 0.05f).At(0, 0.12f));
        var anchor = Kit.UseAnchor();
        return Kit.Thing("RoleCreator", new QBAvatarSpawnRoleCreatorObject { SpawnPlate = tint, UseInteractionRotator = anchor },
            Kit.Box(2.2f, 0.2f, 2.2f, new(0, 0.1f, 0)), rim, plate, anchor);
    }
}
