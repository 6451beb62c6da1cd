/*
 * Numbers the outcomes of a purchase: 0 is success, the others say why it failed.
 */
namespace Pavuro.Model;

/// <summary>How a purchase ended.</summary>
public enum QBPurchaseReturnCode
{
    Success = 0,
    InsufficientFunds = 1,
    AlreadyPurchased = 2,
    ProductSubtypeNotSold = 3,
    Failed = 4,
    TimeBasedAvailabilityExpired = 5,
    InsufficientLevel = 6,
}
