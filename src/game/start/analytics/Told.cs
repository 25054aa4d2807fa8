/*
 * Translates a Happening into the event names and arguments that AnalyticsManager sends, and sends
 * only through the delegate it is given. Tell first looks in two tables, one for events that need
 * just the subject and one for events that carry a single true flag. What stands in neither goes
 * to TellMore, which builds the arguments from the happening and the world's data. A kind that has
 * no case there either is passed over in silence.
 */
namespace Kestrum;

/// <summary>How the log of events calls what the player did, and what it wants to know of it.</summary>
static class Told
{
    /// <summary>For these the subject says it all.</summary>
    static readonly Dictionary<What, (string Event, string Subject)> bySubject = new()
    {
        [What.CarBought] = ("car_purchased", "car_id"), [What.HintUsed] = ("hint_used", "car_id"), [What.AutoAssembleUsed] = ("autoassemble_used", "car_id"),
        [What.GiftArrived] = ("daily_reward_unlocked", "unlocked_reward_id"), [What.GiftTaken] = ("daily_reward_collected", "collected_reward_id"),
        [What.GoalReached] = ("global_challenge_completed", "global_challenge_id"), [What.QuestFailed] = ("quest_failed", "quest_id"),
        [What.CanisterTaken] = ("canister_grabbed", "liquid_type"), [What.CanisterOpened] = ("canister_cap_opened", "liquid_type"), [What.TankOpened] = ("tank_cap_opened", "liquid_type"),
        [What.LiquidPoured] = ("poured_liquid", "liquid_type"), [What.LiquidDrained] = ("drained_oil", "liquid_type"),
        [What.TunePlayed] = ("music_played", "track_name"), [What.TuneAdded] = ("custom_music_loaded", "track_name"),
    };

    /// <summary>These have happened, and that is all.</summary>
    static readonly Dictionary<What, (string Event, string Flag)> plain = new()
    {
        [What.SodaDrunk] = ("on_soda_drinked", "isDrinked"), [What.AllQuestsDone] = ("on_quest_story_completed", "isComplete"),
        [What.StationReached] = ("gas_station_entered", "isEntered"), [What.AttendantAsked] = ("vendor_interacted", "isInteracted"), [What.FuelFlapOpened] = ("fuelcap_opened", "isOpened"),
        [What.NozzleTaken] = ("on_fuelgun_taken", "isTaken"), [What.NozzleInserted] = ("fuelgun_inserted", "isAttached"), [What.NozzleTornOut] = ("fuelgun_snapped", "isSnapped"),
        [What.LeftWithNozzle] = ("exited_with_fuelgun_attached", "isInserted"),
    };

    /// <summary>
    /// The tables come before the switch, so a kind entered in one of them never reaches a case in
    /// TellMore. HintUsed sends hint_used with the subject as car_id; SodaDrunk sends
    /// on_soda_drinked with isDrinked true, whatever its subject.
    /// </summary>
    public static void Tell(Happening told, GameWorld world, Action<string, Dictionary<string, object>> send)
    {
        if (bySubject.TryGetValue(told.What, out var one)) send(one.Event, new() { [one.Subject] = told.Subject });
        else if (plain.TryGetValue(told.What, out var other)) send(other.Event, new() { [other.Flag] = true });
        else TellMore(told, world, send);
    }

    static void TellMore(Happening told, GameWorld world, Action<string, Dictionary<string, object>> send)
    {
        switch (told.What)
        {
            case What.CarFinished:
                // One happening makes two events that name the car differently: as text here, as
                // the number of its ECarID in the next.
                send("car_assembled", Finished(told.Subject, world));
                send("on_car_fully_assembled", new() { ["carId"] = NumberOf(told.Subject), ["assembled"] = true });
                break;
            case What.CouponUsed: send("coupon_used", new() { ["coupon_type"] = told.Subject, ["purchase_name"] = told.Second }); break;
            // The coupon flag goes out as text, not as a bool: a Second of "None" gives "False",
            // anything else "True".
            case What.VinylBought: send("vinyl_purchased", new() { ["vinyl_id"] = told.Subject, ["vinyl_category"] = Category(told.Subject), ["vinyl_couponUsed"] = $"{told.Second != nameof(CouponType.None)}" }); break;
            case What.VinylPlaced:
                send("on_vinyl_added", new() { ["vinylID"] = told.Subject, ["added"] = true });
                send("vinyl_installed", OnCar(told.Subject));
                break;
            case What.VinylRemoved: send("vinyl_removed", OnCar(told.Subject)); break;
            // The subject is the kit here, so the car has to come from the player's own data.
            case What.KitFitted: send("bodykit_installed", new() { ["car_id"] = $"{world.Data.gpd.carId}", ["kit_shop_id"] = told.Subject }); break;
            case What.WindowsTinted: send("car_windows_tinted", new() { ["carId"] = NumberOf(told.Subject) }); break;
            case What.PaintingBegun: send("paint_scene_entered", new() { ["carId"] = NumberOf(told.Subject), ["fromTrigger"] = false }); break;
            case What.PlateMade: send("number_plate_made", new() { ["count"] = world.Data.gpd.numberPlatesMade }); break;
            case What.BasketScored: send("on_ball_played", new() { ["isPlayed"] = true, ["points"] = world.Data.statsData.basketballPoints }); break;
            case What.QuestDone:
                // An Amount of 1 counts as the story line and sends this event alone. An Amount of
                // 3 sends isStoryLine false, then on_quest_repeated with a count of 2.
                send("on_quest_completed", new() { ["quest"] = told.Subject, ["isComplete"] = true, ["isStoryLine"] = told.Amount == 1 });
                if (told.Amount > 1) send("on_quest_repeated", new() { ["questId"] = told.Subject, ["count"] = told.Amount - 1 });
                break;
            // Without a player in the world there is no position to tell, and nothing is sent.
            case What.BroughtBack when world.player is { } player:
                Vector3 place = player.Transform.Position;
                send("on_player_fell_from_map", new() { ["x"] = place.X, ["y"] = place.Y, ["z"] = place.Z });
                break;
        }

        // The subject of these happenings is the vinyl, so the car is the one in the player's data
        // at that moment.
        Dictionary<string, object> OnCar(string vinyl) => new() { ["car_id"] = $"{world.Data.gpd.carId}", ["vinyl_id"] = vinyl, ["vinyl_category"] = Category(vinyl) };

        // Letters that the player wrote himself belong to none.
        string Category(string vinyl) => $"{world.vinylsDb?.GetMeta(vinyl)?.category}";
    }

    /// <summary>
    /// A name that does not parse is told as the number of None. Enum.TryParse also takes digits,
    /// so "7" gives 7 whether or not a car has that number.
    /// </summary>
    static int NumberOf(string car) => Enum.TryParse(car, out ECarID id) ? (int)id : (int)ECarID.None;

    static Dictionary<string, object> Finished(string name, GameWorld world)
    {
        var details = new Dictionary<string, object> { ["car_id"] = name };
        // The three figures come from the car's record. If the name does not parse or no record is
        // found, they are left out and car_assembled still goes out with car_id alone.
        if (Enum.TryParse(name, out ECarID id) && CarsDataService.GetCarData(world, id) is { } car)
            (details["assemble_time"], details["hints_used"], details["autoAssembleUse_used"]) = (car.timeTookToFirstAssemble, car.hintsUsedToAssemble, car.autoAssembledUsedToAssemble);
        return details;
    }
}
