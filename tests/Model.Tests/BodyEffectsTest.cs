/*
 * Checks that BodyEffects.All has keys for exactly the types from 1 to SIZE - 1.
 */
namespace Pavuro.Model.Tests;

public class BodyEffectsTest
{
    [Fact]
    public void BodyEffects_EachTypeBetweenNoneAndSize_HasEntry() =>
        Assert.Equal(Enumerable.Range(1, (int)AvatarModifierPackageType.SIZE - 1), BodyEffects.All.Keys.Select(type => (int)type).Order());
}
