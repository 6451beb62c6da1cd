/*
 * Checks that the item tables are complete and consistent: each AvatarItemType has exactly one
 * entry, and causes and documentation aren't shared.
 */
namespace Pavuro.Model.Tests;

public class ItemKindsTest
{
    [Fact]
    public void ItemKinds_AllTypes_HaveEntriesAndUniqueNumbers()
    {
        Assert.Equal(Enum.GetValues<AvatarItemType>(), ItemKinds.All.Select(kind => kind.Type).Order());
        Assert.All(ItemKinds.Found, kind => Assert.NotNull(kind.Description));
        Assert.Distinct(ItemKinds.Weapons.Select(weapon => weapon.Cause));
        Assert.Distinct(ItemKinds.Found.Select(kind => kind.Documentation));
        // Weapon.Of finds a weapon by its hit type, so two weapons with the same hit type would
        // fail here.
        Assert.All(ItemKinds.Weapons, weapon => Assert.Same(weapon, Weapon.Of(weapon.Hit)));
        Assert.Null(Weapon.Of(InteractionPackageType.SentryTowerFire));
        // Unused numbers return a kind with default values.
        Assert.False(ItemKinds.Of((AvatarItemType)15).ComesByItself || ItemKinds.Of((AvatarItemType)(-1)).ComesByItself);
    }
}
