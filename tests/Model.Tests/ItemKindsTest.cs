namespace Pavuro.Model.Tests;

public class ItemKindsTest
{
    [Fact]
    public void Each_kind_has_an_entry_and_numbers_that_no_other_has()
    {
        Assert.Equal(Enum.GetValues<AvatarItemType>(), ItemKinds.All.Select(kind => kind.Type).Order());
        Assert.All(ItemKinds.Found, kind => Assert.NotNull(kind.Description));
        Assert.Distinct(ItemKinds.Weapons.Select(weapon => weapon.Cause));
        Assert.Distinct(ItemKinds.Found.Select(kind => kind.Documentation));
        Assert.All(ItemKinds.Weapons, weapon => Assert.Same(weapon, Weapon.Of(weapon.Hit)));
        Assert.Null(Weapon.Of(InteractionPackageType.SentryTowerFire));
        // Whoever asks for a number that isn't taken yet gets nothing for nothing.
        Assert.False(ItemKinds.Of((AvatarItemType)15).ComesByItself || ItemKinds.Of((AvatarItemType)(-1)).ComesByItself);
    }
}
