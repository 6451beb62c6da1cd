using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>What the pool holds of items.</summary>
public static class ItemPool
{
    extension(TemplatePool pool)
    {
        // What lies in the world to be picked up.

        public QBPickupItemBaseObject AvatarCenterGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarImpulseGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarHealthTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarBazookaTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarRailGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarMutantTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarShotgunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarSwordTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarFlamethrowerTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarCubeGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarNinjaRunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarSixShooterTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarDoubleSixShooterTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarThrowingStarTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarMultiThrowingStarTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarMouseGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarGrowthGunTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarMousePackTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarGrowthPackTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        public QBPickupItemBaseObject AvatarHealRayTemplate { get => pool.Get<QBPickupItemBaseObject>(); set => pool.Set(value); }

        /// <summary>By what the ground sounds like. The one for no sound is for all that isn't made of cubes.</summary>
        public IReadOnlyDictionary<MaterialSound, GroundImpact> GroundImpacts { get => pool.Get<IReadOnlyDictionary<MaterialSound, GroundImpact>>(); set => pool.Set(value); }

        // What an avatar holds in its hand.

        public SceneObject AvatarItemCenterGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemImpulseGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemBazooka { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemHand { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemRailGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemSword { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemShotgun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemFlamethrower { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemCubeGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemSixShooter { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemDoubleSixShooter { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemThrowingStar { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemMultiThrowingStar { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemGrowthGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemMouseGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemSlapGun { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemCollectTheItem { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject AvatarItemHealRay { get => pool.Get<SceneObject>(); set => pool.Set(value); }
    }

    extension(TemplatePool)
    {
        /// <summary>What an avatar holds in its hand, by item.</summary>
        public static IReadOnlyDictionary<AvatarItemType, SceneObject> HeldItemLUT => TemplatePool.Instance.GetOrMake(static pool =>
            new Dictionary<AvatarItemType, SceneObject>
            {
                [AvatarItemType.CenterGun] = pool.AvatarItemCenterGun,
                [AvatarItemType.ImpulseGun] = pool.AvatarItemImpulseGun,
                [AvatarItemType.Bazooka] = pool.AvatarItemBazooka,
                [AvatarItemType.Hand] = pool.AvatarItemHand,
                [AvatarItemType.RailGun] = pool.AvatarItemRailGun,
                [AvatarItemType.Sword] = pool.AvatarItemSword,
                [AvatarItemType.Shotgun] = pool.AvatarItemShotgun,
                [AvatarItemType.Flamethrower] = pool.AvatarItemFlamethrower,
                [AvatarItemType.CubeGun] = pool.AvatarItemCubeGun,
                [AvatarItemType.SixShooter] = pool.AvatarItemSixShooter,
                [AvatarItemType.DoubleSixShooter] = pool.AvatarItemDoubleSixShooter,
                [AvatarItemType.ThrowingStar] = pool.AvatarItemThrowingStar,
                [AvatarItemType.MultiThrowingStar] = pool.AvatarItemMultiThrowingStar,
                [AvatarItemType.MouseGun] = pool.AvatarItemMouseGun,
                [AvatarItemType.CollectTheItemCollectable] = pool.AvatarItemCollectTheItem,
                [AvatarItemType.GrowthGun] = pool.AvatarItemGrowthGun,
                [AvatarItemType.SlapGun] = pool.AvatarItemSlapGun,
                [AvatarItemType.HealRay] = pool.AvatarItemHealRay,
            });

        /// <summary>What lies in the world to be picked up, by the item that it gives.</summary>
        public static IReadOnlyDictionary<AvatarItemType, QBPickupItemBaseObject> PickupTemplateLUT => TemplatePool.Instance.GetOrMake(static pool =>
            new Dictionary<AvatarItemType, QBPickupItemBaseObject>
            {
                [AvatarItemType.CenterGun] = pool.AvatarCenterGunTemplate,
                [AvatarItemType.ImpulseGun] = pool.AvatarImpulseGunTemplate,
                [AvatarItemType.Health] = pool.AvatarHealthTemplate,
                [AvatarItemType.Bazooka] = pool.AvatarBazookaTemplate,
                [AvatarItemType.RailGun] = pool.AvatarRailGunTemplate,
                [AvatarItemType.Mutant] = pool.AvatarMutantTemplate,
                [AvatarItemType.Sword] = pool.AvatarSwordTemplate,
                [AvatarItemType.Shotgun] = pool.AvatarShotgunTemplate,
                [AvatarItemType.Flamethrower] = pool.AvatarFlamethrowerTemplate,
                [AvatarItemType.CubeGun] = pool.AvatarCubeGunTemplate,
                [AvatarItemType.NinjaRun] = pool.AvatarNinjaRunTemplate,
                [AvatarItemType.SixShooter] = pool.AvatarSixShooterTemplate,
                [AvatarItemType.DoubleSixShooter] = pool.AvatarDoubleSixShooterTemplate,
                [AvatarItemType.ThrowingStar] = pool.AvatarThrowingStarTemplate,
                [AvatarItemType.MultiThrowingStar] = pool.AvatarMultiThrowingStarTemplate,
                [AvatarItemType.MouseGun] = pool.AvatarMouseGunTemplate,
                [AvatarItemType.GrowthGun] = pool.AvatarGrowthGunTemplate,
                [AvatarItemType.MousePack] = pool.AvatarMousePackTemplate,
                [AvatarItemType.GrowthPack] = pool.AvatarGrowthPackTemplate,
                [AvatarItemType.HealRay] = pool.AvatarHealRayTemplate,
            });
    }
}
