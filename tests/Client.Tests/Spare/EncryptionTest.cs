/*
 * Checks that a form's signature ignores the order of its entries but depends on key and content.
 */
using Pavuro.Engine;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class EncryptionTest
{
    [Fact]
    public void Signature_FormOrKeyChanges_Differs()
    {
        var form = new Dictionary<string, string> { ["b"] = "2", ["a"] = "1" };
        string signature = Encryption.Sign(form, "key");
        Assert.Equal(signature, Encryption.Sign(new Dictionary<string, string> { ["a"] = "1", ["b"] = "2" }, "key"));
        // The last form has one entry whose value imitates two, and must not be signed like them.
        Assert.Distinct([signature, Encryption.Sign(form, "another"),
            Encryption.Sign(new Dictionary<string, string> { ["a"] = "1&b=2" }, "key")]);
        Assert.Equal("5d41402abc4b2a76b9719d911017c592", Encryption.GetMD5Hash("hello"));
    }
}
