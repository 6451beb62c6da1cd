/*
 * Checks that a new value is accepted only if its type matches the value stored under that key.
 */
namespace Pavuro.Model.Tests;

public class WorldObjectDataValidatorTest
{
    readonly QBWorldObject wo = new() { Data = new() { ["speed"] = 3, ["BlueprintData"] = new DataDictionary { ["inner"] = 1f } } };

    /// <summary>
    /// The key is found at the top level, inside BlueprintData, or among known keys that may be
    /// added later, such as Lives. Numbers are not converted: an int for a float fails.
    /// </summary>
    [Theory]
    [InlineData("speed", 4, null)]
    [InlineData("speed", 3.5f, "Types does not match wo data. key speed, data Int32,  value Single")]
    [InlineData("inner", 2f, null)]
    [InlineData("inner", 2, "Types does not match wo data. key inner, data Single,  value Int32")]
    [InlineData("Lives", 2, null)]
    [InlineData("Lives", 2f, "Types does not match lazy added data. key Lives, data Int32,  value Single")]
    [InlineData("unheard", 2, "Data not in wo or in lazyAddedData. key unheard, value 2")]
    public void Validate_WrongTypeOrUnknownKey_Throws(string key, object value, string? error) =>
        Assert.Equal(error, Record.Exception(() => WorldObjectDataValidator.Validate(wo, key, value))?.Message);
}
