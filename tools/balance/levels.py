#!/usr/bin/env python3
"""Writes the game's numbers into content/resources/Configs: levels, quests, robots, common rules, the map and the sparrow.

levels.py          writes them
levels.py --check  fails for one that isn't as it would write it

The tables below say how long a level is to last. A sensible player is reckoned through each level, second by second;
what he has by then is what the quests ask for. So a changed factor changes all targets, and the lengths stay."""
import itertools
import math
import os
import sys
from typing import NamedTuple

HERE = os.path.dirname(os.path.abspath(__file__))
CONTENT = os.path.join(HERE, "../../content")

# --- Levels. Each shows something new: what its first field grows, and in the first region what is asked for. The
#     farm's scene gives each another look (`LevelLooks`)
EARN, HARVEST, FIELDS, SPEND = "CollectSoft", "CollectSoftFromField", "UpgradeAnyField", "SpendSoft"


class Level(NamedTuple):
    minutes: float
    crops: str           # from field to field
    robots: tuple        # that it gives: how many, of which level
    booster: str         # on the way
    last_booster: str    # for the end
    wishes: tuple = (HARVEST, EARN, FIELDS, HARVEST, SPEND)  # what is asked for in turn, besides upgrades of this and that


LEVELS = [[
    Level(7, "wheat carrot pumpkin", (2, 1), "TimeSkip", "", (EARN,)),
    Level(9.5, "tomato wheat carrot", (1, 1), "InstantTruck", "TimeSkip", (HARVEST, EARN)),
    Level(13.5, "sunflower tomato pumpkin wheat", (1, 1), "InstantConveyor", "TimeSkip", (SPEND, HARVEST, EARN)),
    Level(19, "beet carrot sunflower tomato", (1, 1), "Price", "InstantTruck", (FIELDS, SPEND, EARN, HARVEST)),
    Level(25, "apple beet wheat pumpkin sunflower", (1, 2), "InstantConveyor", "Delivery", (HARVEST, SPEND, FIELDS, EARN)),
], [
    Level(30, "rice melon tomato carrot", (1, 2), "InstantTruck", "InstantConveyor"),
    Level(35, "tea rice apple melon pumpkin", (1, 2), "Income", "TimeSkip"),
    Level(40, "ginger tea melon rice beet", (1, 3), "QuestSkip", "Price"),
    Level(44, "mango ginger rice tea sunflower melon", (1, 3), "TimeSkip", "InstantConveyor"),
    Level(48, "cacao mango tea ginger melon rice", (1, 3), "InstantConveyor", "Income"),
], [
    Level(51, "truffle barley apple beet wheat melon", (1, 4), "TimeSkip", "InstantTruck"),
    Level(54, "lavender truffle tea barley carrot mango", (1, 4), "InstantTruck", "QuestSkip"),
    Level(56, "grape lavender barley truffle apple tomato cacao", (1, 4), "InstantConveyor", "Price"),
    Level(58, "cranberry grape truffle pumpkin lavender barley ginger", (1, 5), "TimeSkip", "InstantTruck"),
    Level(60, "saffron cranberry grape truffle lavender barley apple mango", (1, 5), "QuestSkip", ""),
]]
# What robots, gifts and boosters make of a farm's income, level by level. `play --fit` measures it: the more, the higher
# are the quests' targets, and the longer lasts the level.
HELP_FILE = os.path.join(HERE, "help.txt")
with open(HELP_FILE) as file: HELP = [float(line) for line in file]
BETTER_ROBOTS_FROM = 5  # the level (of all, from 1) from which on a new robot is to learn something
MACHINES_FROM = 4  # the level (of all, from 1) from which on robots work at the truck and the conveyors too

# --- Fields, by their place in the row
FIELD_PRICE, FIELD_PRICE_STEP = 40, 4.5    # of the first field's first upgrade; each further field is so much dearer
FIELD_CROP, FIELD_CROP_STEP = 10, 2.2      # of the first field's cycle; each further field earns so much more a second
FIELD_CYCLE, FIELD_CYCLE_STEP = 4, 1       # seconds of the first field's cycle; more for each further field
FIELD_PRICE_GROWTH = 1.15                  # of the price, from one upgrade to the next
TIERS = [1, 10, 25, 50, 75, 100, 125, 150, 175, 200]  # upgrade levels from which a field is worth more
TIER_WORTH = [1, 2, 4, 8, 24, 72, 216, 648, 1944, 5832]  # what a field earns from there on, by what it earned at first

# --- Truck and conveyors
MACHINE_PRICE, MACHINE_PRICE_GROWTH = 40, 1.2  # of the first upgrade, and from one to the next
MACHINE_TIERS = [1, 10, 25, 40, 55, 70, 85, 100, 115, 130, 150]  # upgrade levels from which they carry more
MACHINE_ROOM = [3, 2, 1.5, 1.2, 1, 0.8]    # what they carry, by what the fields grow when all upgrades cost the same; by tier
TRUCK_LOAD, TRUCK_WAY = 2, [1.5, 1.5, 1.2, 1.2, 1.0]  # seconds to load all; seconds from field to field, by tier
BELT_LOAD, BELT_WAY = 2, 2                 # seconds

# --- Quests
OPEN_BY, OPEN_BEND = 0.6, 1.5   # share of a level after which all fields are open; above 1, the first ones open sooner
QUEST_MINUTES = (1.5, 5.0)      # from one money quest to the next, on the first and on the last level
QUEST_SOONER = 0.5              # of that, at the beginning of a level
FIRST_STEPS = 4                 # at least, on the way to the second field
SHORTEST = 30                   # seconds that a money quest is made for
DEAREST = 150                   # seconds of income for a field's levels; who wants more of them wants them in several quests
MONEY_SHARE = 0.6               # of what is earned or harvested meanwhile, to be collected
HARVEST_SHARE = 0.1             # of all that grows, from which on a field's crop is worth a quest
TRUCK_ROOM = 3                  # times what grows on the fields before it, or somebody's truck may be full before it gets there
SHORT_VISITS = 3                # levels with only one wish for each field: all other quests are done in a short visit

FIRST_SALE, FIRST_PRIZE = 10, 40  # the very first quest: one harvest sold; its prize pays the upgrade that the second one wants
PRIZE, GEM_EACH = 10, 5         # seconds of income for a quest, but for each fifth one, which gives a gem
START_PRIZE = 60                # instead, on the way to the second field of a level: who looks seldom has no robot there
GEM_TIERS = [50, 100, 150, 200]  # upgrade levels that give a gem
LEVEL_GEMS = (5, 12)            # for ending the first level and the last one
BIG_CHEST = 4                   # times as many are in the chest at the end of a region
LAST_BUILDING = "1 juicery 6"     # and at the very end this, for the town

# --- What comes when: opened on the levels after this one
ROBOT_LEVELS_AFTER, ABILITIES_AFTER, MAP_AFTER, FAIR_AFTER, SPARROW_AFTER = 1, 1, 1, 2, 7
LONGEST_ABSENCE = "4h"          # that earns something
TUTORIALS = sorted(os.path.splitext(name)[0] for package in ("tutorials_farm", "tutorials_meta")
                   for name in os.listdir(os.path.join(CONTENT, "bundles/HD", package)))

# --- Map currency
META, META_STEP = 100, 1.35      # of the first level's reward, and each further one. The map brings as much in 20 minutes and more
ROBOT_LEVELS = [(50, 1.0, 1.1), (90, 1.05, 1.2), (160, 1.05, 1.3), (280, 1.1, 1.4), (500, 1.1, 1.5),
                (850, 1.15, 1.6), (1400, 1.15, 1.7), (2400, 1.2, 1.85), (4000, 1.2, 2.0)]  # price, speed, income
ABILITY_LEVELS = [2, 4, 6, 8]   # levels on which a robot learns an ability
# What a dismantled robot leaves of the price of his levels, and at least. A champion leaves twice as much, and one with
# good parts (`increase_meta_on_robot_destroy`) still more: even then no level may bring more than it costs.
DISMANTLED, DISMANTLED_LEAST = 0.25, 10
# Each ability: where it works (Truck, Conveyor, Field), what it does with one star and with five.
# x: a factor; +: upgrade levels for as long as the robot works there; @: one free upgrade each so many minutes
ABILITIES = """
speed_boost F x 1.04 1.2
income_boost F x 1.05 1.25
income_and_speed_boost F x 1.03 1.12
income_boost_on_first_opened_field F x 1.1 1.5
income_boost_on_last_opened_field F x 1.05 1.25
income_boost_on_neighbours_fields F x 1.03 1.15
speed_boost_on_neighbours_fields F x 1.03 1.12
truck_storage_boost T x 1.1 1.5
conveyor_storage_boost C x 1.1 1.5
truck_and_conveyor_storage_boost TC x 1.05 1.3
truck_speed_boost T x 1.05 1.3
conveyor_speed_boost C x 1.05 1.3
truck_and_conveyor_speed_boost TC x 1.04 1.2
field_price_down_ability F x 1.04 1.2
truck_price_down_ability T x 1.05 1.25
conveyor_price_down_ability C x 1.05 1.25
all_upgrades_price_down TCF x 1.01 1.05
increase_meta_on_robot_destroy TCF x 1.2 1.4
field_upgrade_while_working_on_field F + 1 5
neighbours_fields_upgrade_while_working_on_place F + 1 3
truck_upgrade_while_working_on_truck T + 1 5
conveyor_upgrade_while_working_on_conveyor C + 1 5
all_upgrade_while_working TCF + 1 2
timed_upgrade_truck_ability T @ 10 5
timed_upgrade_conveyor_ability C @ 10 5
timed_upgrade_truck_and_conveyor_ability TC @ 15 8
timed_upgrade_all_objects_ability TCF @ 30 15
"""
STARS = 5

# --- The robot fair. Points: a level one, each star of an ability one, and some for money. Each point behind costs 5 % of
#     the chance, and an opponent is up to one level above the player's best robot.
FAIR_STARS = 3                   # of an opponent's ability, as those of the player's robots have it
FAIR_MONEY = [(0, 10**4, 1), (10**4, 10**6, 3), (10**6, 10**18, 5)]  # from, to, points
FAIR_MONEY_USUAL = 4             # points for what players have in hand when a level ends
FAIR_DIFFICULTY = (1.2, 1.42)     # of that opponent's points, at the second and the last fair
FIRST_FAIR = 0.7                 # nobody loses the very first one
FAIR_TOKENS = 40                 # for the winner, on the first level; on the others as much more as the map brings
CONSOLATION = 30                 # for the loser


def opponent_weight(level):
    """The game gives opponents all stars and great wealth; this makes ordinary robots of them."""
    abilities = sum(at <= level for at in ABILITY_LEVELS)
    return (level + FAIR_STARS * abilities + FAIR_MONEY_USUAL) / (level + STARS * abilities + FAIR_MONEY[-1][2])


def fair_money():
    """In short steps, since an opponent has as much in hand as somebody on the player's step."""
    for start, end, points in FAIR_MONEY:
        while start < end:
            to = min(max(3 * start, 1000), end)
            yield start, to, points
            start = to


def fair_difficulty(number):
    easy, hard = FAIR_DIFFICULTY
    return FIRST_FAIR if number <= FAIR_AFTER else easy + (hard - easy) * (number - FAIR_AFTER) / (sum(map(len, LEVELS)) - 1 - FAIR_AFTER)


def whole(x):
    """Two leading digits, as a player reads them."""
    if x < 10: return max(1, round(x))
    unit = 10 ** (int(math.log10(x)) - 1)
    return int(round(x / unit) * unit)


def tier_of(tiers, level):
    return max(i for i, at in enumerate(tiers) if at <= level)


class Fields:
    count = max(len(level.crops.split()) for region in LEVELS for level in region)
    cycle = [FIELD_CYCLE + FIELD_CYCLE_STEP * i for i in range(count)]
    price = [whole(FIELD_PRICE * FIELD_PRICE_STEP ** i) for i in range(count)]
    crop = [whole(FIELD_CROP * FIELD_CROP_STEP ** i * (FIELD_CYCLE + FIELD_CYCLE_STEP * i) / FIELD_CYCLE) for i in range(count)]

    @staticmethod
    def rate(field, level):
        return Fields.crop[field] / Fields.cycle[field] * level * TIER_WORTH[tier_of(TIERS, level)]


def price_of(first, growth, level):
    """Of the step from this level, counted from 1, to the next."""
    return first * growth ** level


def grown_when_upgrades_cost(price):
    total = 0
    for field, first in enumerate(Fields.price):
        if first <= price:
            total += Fields.rate(field, min(TIERS[-1], 1 + int(math.log(price / first) / math.log(FIELD_PRICE_GROWTH))))
    return total, sum(first <= price for first in Fields.price)


def at_tier(values, tier): return values[min(tier, len(values) - 1)]


def machine(seconds_of_round):
    """Storage at the first level, and the factors of the tiers: as the fields grow."""
    factors, first = [], None
    for i, at in enumerate(MACHINE_TIERS):
        end = MACHINE_TIERS[i + 1] if i + 1 < len(MACHINE_TIERS) else at * 1.1
        middle = (at * end) ** 0.5
        grown, fields = grown_when_upgrades_cost(price_of(MACHINE_PRICE, MACHINE_PRICE_GROWTH, middle))
        need = at_tier(MACHINE_ROOM, i) * grown * seconds_of_round(fields, i) / middle
        first = first or whole(need)
        factors.append(max(whole(need / first), factors[-1] + 1 if factors else 1))
    return first, factors


TRUCK = machine(lambda fields, tier: 2 * at_tier(TRUCK_WAY, tier) * fields + 2 * TRUCK_LOAD)
BELT = machine(lambda fields, tier: 2 * BELT_WAY + 2 * BELT_LOAD)


class Farm:
    """A level as a sensible player has it. He buys for whatever holds the farm up."""

    def __init__(self, help, machines):
        self.help, self.machines, self.fields, self.truck, self.belt, self.money, self.earned = help, machines, [1], 1, 1, 0.0, 0.0

    def truck_rate(self):
        tier = tier_of(MACHINE_TIERS, self.truck)
        return TRUCK[0] * self.truck * TRUCK[1][tier] / (2 * at_tier(TRUCK_WAY, tier) * len(self.fields) + 2 * TRUCK_LOAD)

    def belt_rate(self):
        return BELT[0] * self.belt * BELT[1][tier_of(MACHINE_TIERS, self.belt)] / (2 * BELT_WAY + 2 * BELT_LOAD)

    def rates(self):
        return sum(Fields.rate(i, level) for i, level in enumerate(self.fields)) * self.help, self.truck_rate() * self.machines, self.belt_rate() * self.machines

    def buy(self):
        grown, truck, belt = self.rates()
        what = "truck" if truck <= min(grown, belt) else "belt" if belt <= grown else "field"
        if what == "field":
            i = max((i for i in range(len(self.fields)) if self.fields[i] < TIERS[-1]),
                    key=lambda i: Fields.rate(i, self.fields[i]) / self.fields[i] / price_of(Fields.price[i], FIELD_PRICE_GROWTH, self.fields[i]))
            price = price_of(Fields.price[i], FIELD_PRICE_GROWTH, self.fields[i])
            if price > self.money: return False
            self.fields[i] += 1
        else:
            price = price_of(MACHINE_PRICE, MACHINE_PRICE_GROWTH, getattr(self, what))
            if price > self.money: return False
            setattr(self, what, getattr(self, what) + 1)
        self.money -= price
        return True

    def second(self):
        income = min(self.rates())
        self.money += income
        self.earned += income
        while self.buy(): pass

    def snapshot(self):
        return {"fields": list(self.fields), "truck": self.truck, "belt": self.belt, "earned": self.earned, "income": min(self.rates())}


def play(number, minutes, fields, help):
    """When fields open, and what there is after each second."""
    seconds = int(minutes * 60)
    opens = [int(seconds * OPEN_BY * (i / (fields - 1)) ** OPEN_BEND) for i in range(1, fields)]
    farm, history = Farm(help, help if number + 1 >= MACHINES_FROM else 1), []
    for now in range(seconds + 1):
        if now in opens: farm.fields.append(1)
        farm.second()
        history.append(farm.snapshot())
    return opens + [seconds], history


# --- Documents

def reward(hard=0, soft=0, meta=0, booster=None, robots=None, buildings=None, tag="reward"):
    inner = f'<boosters><booster type="{booster}" amount="1"/></boosters>' if booster else ""
    if robots: inner += f'<robots><robot amount="{robots[0]}" level="{robots[1]}"/></robots>'
    if buildings:
        kinds = [each.split() for each in buildings.split(", ")]
        inner += "<meta_buildings>" + "".join(f'<meta_building type="{kind}" level="{level}" amount="{amount}"/>' for amount, kind, level in kinds) + "</meta_buildings>"
    values = "".join(f' {name}="{value}"' for name, value in (("hard", hard), ("soft", soft), ("meta_soft", meta)) if value)
    return f"<{tag}{values}>{inner}</{tag}>" if inner else f"<{tag}{values}/>"


def quest(kind, given, **what):
    attributes = "".join(f' {name}="{value}"' for name, value in what.items())
    return f'<quest type="{kind}" is_static="true"{attributes}>{given}</quest>'


def given_instead(quest, given):
    return quest[:quest.index("<reward")] + given + "</quest>"


def on_the_way(field, first, last, income):
    """The levels up to which a field is wanted, one quest after the other, all about as dear."""
    prices = [price_of(Fields.price[field], FIELD_PRICE_GROWTH, level) for level in range(first, last)]
    quests, spent = math.ceil(sum(prices) / income / DEAREST), 0
    for level, price in enumerate(prices, first + 1):
        before, spent = spent, spent + price
        if level == last or int(before / sum(prices) * quests) < int(spent / sum(prices) * quests): yield level


def harvested(fields, truck):
    """What the truck brings from each field in a second. It begins with the first one, and turns back once it is full."""
    farm = Farm(1, 1)
    farm.fields, farm.truck = fields, truck
    room = farm.truck_rate()
    for i, level in enumerate(fields):
        yield min(Fields.rate(i, level), room)
        room -= min(Fields.rate(i, level), room)


def always_reached(now, help):
    """The fields to which the truck gets also for who raises nothing but those before them, and lets no robot help it."""
    farm, before = Farm(1, 1), 0
    farm.fields, farm.truck = now["fields"], now["truck"]
    for i, level in enumerate(farm.fields):
        if before * TRUCK_ROOM < farm.truck_rate(): yield i
        before += Fields.rate(i, level) * help


class Quests:
    """Those of a level. The way to each new field has some steps, and each asks for what the sensible player has at its
    end."""

    def __init__(self, number, level):
        self.number, self.level, self.crops = number, level, level.crops.split()
        self.ends, self.history = play(number, level.minutes, len(self.crops), HELP[number])
        self.groups = []  # by the field that they open; the last ones are those of the road
        self.asked = {"truck": 1, "belt": 1, "fields": []}  # what a player has who buys only what quests ask for
        self.wishes, self.wished_at = itertools.cycle(level.wishes), 0
        self.harvests = []  # the fields of the harvest quests until now
        self.prizes, self.income = 0, 0  # how many there were, and what they are measured by

    def begin_group(self, second):
        self.groups.append([])
        self.asked["fields"].append(1)
        self.wished_at, self.income = second, self.history[second]["income"]

    def steps(self, begin, end):
        """The seconds at which they end."""
        field, (first, last) = len(self.groups) - 1, QUEST_MINUTES
        minutes = first + (last - first) * self.number / (sum(map(len, LEVELS)) - 1)
        minutes *= QUEST_SOONER + (1 - QUEST_SOONER) * field / (len(self.crops) - 1)
        count = max(FIRST_STEPS if field == 0 else 1, round((end - begin) / 60 / minutes))
        return [begin + int((end - 1 - begin) * (step / count) ** (2 if field == 0 else 1)) for step in range(1, count + 1)]

    def ask(self, kind, given=None, **what):
        self.groups[-1].append(quest(kind, given or self.prize(), **what))

    def prize(self):
        self.prizes += 1
        if self.prizes % GEM_EACH == 0: return reward(hard=1)
        return reward(soft=whole(max(self.income * (START_PRIZE if len(self.groups) == 1 else PRIZE), 5)))

    def give_instead(self, given):
        """For the last quest."""
        self.groups[-1][-1] = given_instead(self.groups[-1][-1], given)

    def next_wish(self, second):
        """The level's next one that can be asked for now."""
        now = self.history[second]
        brought = list(harvested(self.asked["fields"], now["truck"]))
        worth_it = [i for i in always_reached(now, HELP[self.number])
                    if i not in self.harvests[-1:] and brought[i] > sum(brought) * HARVEST_SHARE]
        can_be = {EARN: True, SPEND: True, HARVEST: worth_it, FIELDS: in_fives(now["fields"]) > sum(self.asked["fields"])}
        wish = next((wish for wish in itertools.islice(self.wishes, len(self.level.wishes)) if can_be[wish]), EARN)
        if second == self.ends[-1] - 1: return EARN  # or an absence could end the level
        if wish == HARVEST: self.harvests.append(worth_it[len(self.harvests) % len(worth_it)])
        return wish

    def ask_for_machines(self, now, wish, in_turn):
        for machine, kind in (("truck", "UpgradeTruck"), ("belt", "UpgradeConveyor")):
            asked = self.asked[machine]
            is_full = wish == HARVEST and tier_of(MACHINE_TIERS, now[machine]) > tier_of(MACHINE_TIERS, asked)
            if now[machine] > asked and (in_turn or is_full):
                self.asked[machine] = now[machine]
                self.ask(kind, target=now[machine])

    def ask_for_field(self, now, field):
        asked = self.asked["fields"]
        if now["fields"][field] <= asked[field]: return
        for level in on_the_way(field, asked[field], now["fields"][field], now["income"]):
            self.ask("UpgradeField", field_type=self.crops[field], target=level)
        asked[field] = now["fields"][field]

    def most_raised(self, now):
        """The field that adds most to what has been asked for."""
        return max(range(len(self.groups)),
                   key=lambda i: Fields.rate(i, now["fields"][i]) - Fields.rate(i, self.asked["fields"][i]))

    def give_robot(self):
        """And ask for his work on the newest field."""
        level = self.level.robots[1]
        # He learns at once and with paid lessons, so that nobody lacks a robot or tokens for it
        learns = self.number + 1 >= BETTER_ROBOTS_FROM
        self.give_instead(reward(robots=(1, level), meta=learns and ROBOT_LEVELS[level - 1][0]))
        if learns: self.ask("UpgradeRobot", target=1)
        self.ask("HireManager", field_type=self.crops[len(self.groups) - 1])

    def ask_for_money(self, wish, second):
        earned = (self.history[second]["earned"] - self.history[self.wished_at]["earned"]) * MONEY_SHARE
        if wish == HARVEST:
            field = self.harvests[-1]
            brought = list(harvested(self.asked["fields"], self.asked["truck"]))  # also for who buys no more than that
            self.ask(wish, field_type=self.crops[field], balance_target=whole(max(earned * brought[field] / sum(brought), 20)))
        else:
            self.ask(wish, balance_target=whole(max(earned, 20)))


def in_fives(levels): return sum(levels) // 5 * 5


def quests_of(number, level, kept):
    """By the field that they open; the last ones are those of the road. Also how many robots they want.
    Of the robots from former levels nobody has dismantled the last ones, so many as were kept for their quests."""
    for wish in level.wishes:
        if wish not in (EARN, HARVEST, FIELDS, SPEND):
            sys.exit(f"Level {number + 1} wishes for {wish}, of which quests_of makes no quest.")
    quests, robots, wanted, begin = Quests(number, level), level.robots[0], 1, 0
    for field, end in enumerate(quests.ends):
        quests.begin_group(begin)
        if robots <= field < kept + robots:
            wanted = field + 1
            quests.ask("AutomateAllOpenedFields", target=wanted)
        if field == number == 0:
            quests.ask(EARN, reward(soft=FIRST_PRIZE), balance_target=FIRST_SALE)
            quests.ask("UpgradeField", field_type=quests.crops[0], target=2)
            quests.asked["fields"][0] = 2
        ends = quests.steps(begin, end)
        for step, second in enumerate(ends):
            now, is_last = quests.history[second], step == len(ends) - 1
            has_wish = is_last or second - quests.wished_at >= SHORTEST and number >= SHORT_VISITS
            wish = quests.next_wish(second) if has_wish else None
            # After the first level fields and machines in turn, and at last all that is still needed. Machines come first,
            # so that nobody grows what he can't sell
            wants_all = is_last or number == 0
            quests.ask_for_machines(now, wish, wants_all or step % 2 and step < len(ends) - 2)
            if wish == FIELDS: quests.ask(FIELDS, target=in_fives(now["fields"]))
            elif wants_all or step % 2 == 0: quests.ask_for_field(now, field if step == 0 else quests.most_raised(now))
            if is_last and field < robots: quests.give_robot()
            quests.income = now["income"]
            if wish in (EARN, SPEND, HARVEST): quests.ask_for_money(wish, second)
            if wish: quests.wished_at = second
        if level.booster and field == (len(quests.crops) - 1) // 2:
            quests.give_instead(reward(hard=1, booster=level.booster))
        begin = end
    return quests.groups, wanted


def level_reward(number, booster, is_region_done):
    last, (first_gems, last_gems) = sum(map(len, LEVELS)) - 1, LEVEL_GEMS
    gems = round(first_gems + (last_gems - first_gems) * number / last)
    return reward(hard=whole(gems * BIG_CHEST) if is_region_done else gems, booster=booster, buildings=LAST_BUILDING if number == last else None, tag="complete_reward")


def farm():
    out = ["<root>", '  <version value="1"/>', "  <farm>",
           '    <common farmers_speed="0.4" offline_income_start_level="2"/>']
    prices = f'init_upgrade_price="{MACHINE_PRICE}" upgrade_price_coef="{MACHINE_PRICE_GROWTH}" max_upgrade_level="{MACHINE_TIERS[-1]}"'
    out.append(f'    <truck {prices} init_productivity="{TRUCK[0]}" manager_price="100">')
    for i, at in enumerate(MACHINE_TIERS):
        out.append(f'      <boost level="{at}" coef="{TRUCK[1][i]}" time="{TRUCK_LOAD}s" hard="{int(i > 2 and i % 2)}" moving_time="{at_tier(TRUCK_WAY, i)}s" stage="{int(i > 2)}"/>')
    out += ["    </truck>", f'    <conveyors {prices} init_productivity="{BELT[0]}" manager_price="100">']
    for i, at in enumerate(MACHINE_TIERS):
        out.append(f'      <boost level="{at}" coef="{BELT[1][i]}" time="{BELT_LOAD}s" hard="{int(i > 2 and i % 2)}" conveyors_num="{min(i + 1, 3)}"/>')
    out += ["    </conveyors>", "    <fields>"]
    for i in range(Fields.count):
        out.append(f'      <field init_upgrade_price="{Fields.price[i]}" upgrade_price_coef="{FIELD_PRICE_GROWTH}" max_upgrade_level="{TIERS[-1]}" init_productivity="{Fields.crop[i]}">')
        out += [f'        <boost level="{at}" coef="{TIER_WORTH[tier]}" time="{Fields.cycle[i]}s" hard="{int(at in GEM_TIERS)}"/>' for tier, at in enumerate(TIERS)]
        out.append("      </field>")
    out += ["    </fields>", "    <regions>"]
    number = kept = 0
    for region, levels in enumerate(LEVELS):
        out += [f'      <region sprites_region_index="{region}">', "        <levels>"]
        for level in levels:
            groups, wanted = quests_of(number, level, kept)
            out += ["          <level>", f'            <common income_mult="1" level_base_time="{level.minutes}m"/>',
                    "            " + level_reward(number, level.last_booster, level is levels[-1]),
                    "            " + reward(meta=whole(META * META_STEP ** number), buildings=LEVEL_BUILDINGS[number], tag="meta_reward"), "            <fields>"]
            for i, crop in enumerate(level.crops.split()):
                head = f'              <field type="{crop}" closed_type="closed" manager_price="{whole(Fields.price[i] * 5)}"'
                if i == 0: out.append(head + "/>")
                else: out += [head + ">", "                <quests>", *("                  " + each for each in groups[i - 1]), "                </quests>", "              </field>"]
            out += ["            </fields>", "            <quests>", *("              " + each for each in groups[-1]), "            </quests>",
                    f'            <robots_fair difficulty="{fair_difficulty(number):.2f}">'
                    + reward(hard=3 + number // 3, meta=whole(FAIR_TOKENS * META_STEP ** number), tag="robots_fair_reward") + "</robots_fair>", "          </level>"]
            kept = wanted if number else level.robots[0]  # on the first level nobody can dismantle any
            number += 1
        out += ["        </levels>", "      </region>"]
    return out + ["    </regions>", "  </farm>", "</root>"]


def ability(name, places, kind, first, last):
    values = [float(first) + (float(last) - float(first)) * star / (STARS - 1) for star in range(STARS)]
    def parameter(type, key, texts):
        return f'<{type}_params><{type}_param name="{key}">' + "".join(f'<level value="{text}"/>' for text in texts) + f"</{type}_param></{type}_params>"
    if kind == "x": inner, worth = parameter("float", "n", [f"{value:.3g}" for value in values]), 1 + (values[2] - 1) / 2
    elif kind == "+": inner, worth = parameter("int", "n", [int(value) for value in values]), 1.05
    else: inner, worth = parameter("int", "upgrade_levels", [1]) + parameter("timedelta", "period", [f"{round(value)}m" for value in values]), 1.05
    types = "".join(f'<ability_type name="{place}" quest_generator_multiplier="{worth:.3g}"/>' for place in ("Truck", "Conveyor", "Field") if place[0] in places)
    return f'    <ability name="{name}">{inner}<ability_types>{types}</ability_types></ability>'


def robots():
    highest = len(ROBOT_LEVELS) + 1
    syllables = [("prefix", "Bo Ro Ti Me Ka Du Pi Zu"), ("body", "lo ka ri mu ton bix dot zel"), ("banned_names", "Kaka")]
    return [f'<root max_ability_star_level="{STARS}">',
            f'  <decompile_info percent_of_meta_from_robot="{DISMANTLED}" minimal_meta_from_decompile="{DISMANTLED_LEAST}"/>',
            "  <properties>", '    <speed min_bonus="1" max_bonus="1.2"/>', '    <productivity min_bonus="1.2" max_bonus="1.5"/>', "  </properties>",
            "  <ability_levels>" + "".join(f'<level value="{level}"/>' for level in ABILITY_LEVELS) + "</ability_levels>",
            '  <tuned_ability_chance_parameters length_coefficient="2" formula_power="2" max_ability_was_taken_counter="10"/>',
            '  <bonus_chance_parameters length_coefficient="0.1"/>', "  <levels>",
            *(f'    <level meta="{price}" bonus_speed_mult="{speed}" bonus_income_mult="{income}"/>' for price, speed, income in ROBOT_LEVELS),
            "  </levels>", "  <name>",
            *(f"    <{part}>" + "".join(f'<string value="{each}"/>' for each in texts.split()) + f"</{part}>" for part, texts in syllables),
            "  </name>", "  <abilities>", *(ability(*line.split()) for line in ABILITIES.strip().splitlines()), "  </abilities>",
            '  <robots_fair max_robot_wins="3">',
            "    <weights>" + "".join(f'<weight level="{i}" value="{opponent_weight(i):.2f}"/>' for i in range(1, highest + 1)) + "</weights>",
            "    <points>",
            "      <levels>" + "".join(f'<level value="{i}" point="{i}"/>' for i in range(1, highest + 1)) + "</levels>",
            "      <abilities>" + "".join(f'<ability value="{i}" point="{i}"/>' for i in range(1, STARS + 1)) + "</abilities>",
            f'      <incomes minSoft="1K" maxSoft="{FAIR_MONEY[-1][1] - 1}">',
            *(f'        <income value="{start}" maxValue="{end}" point="{point}"/>' for start, end, point in fair_money()), "      </incomes>", "    </points>",
            f'    <consolation_reward><reward meta_soft="{CONSOLATION}"/></consolation_reward>', "  </robots_fair>",
            "  <bar_rewards>", '    <first_reward hard="5"/>', '    <complete_bar_reward hard="10"/>', "  </bar_rewards>", "</root>"]


def rules():
    tutorials = "\n    ".join(f'<tutorial value="{each}"/>' for each in TUTORIALS)
    return f"""<root>
  <features> <feature name="ad_system" value="true"/> </features>
  <common min_offline_time="2m" max_offline_time="{LONGEST_ABSENCE}" save_period="30s" field_storage_max_coef="10"
          offline_income_ad_coef="2" offline_income_button_delay="2s" conveyors_moving_time="2s"
          max_level_without_meta="{MAP_AFTER}" max_robot_bonus_disabled_gameplay_level="{ABILITIES_AFTER}" max_level_without_robot_upgrade="{ROBOT_LEVELS_AFTER}"
          max_level_without_novice_bundles="2" survey_level="10" max_level_without_fair="{FAIR_AFTER}"/>
  <notifications time_min="9" time_max="22"/>
  <barn_booster mult="2"/>
  <income_booster type="Income" mult="2"/>
  <delivery_booster type="Delivery" mult="2"/>
  <price_booster type="Price" sale_percent="70"/>
  <time_skip_booster type="TimeSkip" skip_time="2m"/>
  <balloon_reward>
    <slot>
      <boosters chance="100">
        <booster type="TimeSkip" chance="60" amount="1"/>
        <booster type="InstantTruck" chance="40" amount="1"/>
      </boosters>
    </slot>
    <slot><hard_packs chance="100"><hard_pack chance="100" amount="3"/></hard_packs></slot>
  </balloon_reward>
  <rate_info start_level="5" level_step="4"/>
  <farm_quest_generator_params not_repeat_length="3" n="2" m="0.5" min_field_level_for_collect_quest="1"
                               manager_time_default="1m"/>
  <tutorials>
    {tutorials}
  </tutorials>
  <migration iap_multiplier="1" delayed_reward_level="0"><reward/></migration>
</root>""".splitlines()


# --- The map. A building of one level brings more than two of the level before, so that merging pays.
BUILDINGS = {"bakery": 120, "mill": 100, "dairy": 90, "florist": 80, "juicery": 60}  # seconds from portion to portion
# For each level: how many, what, of which level. Not more than six things in all, since their window has six cards for
# who comes to the map after many levels.
LEVEL_BUILDINGS = ["2 bakery 1", "1 bakery 1, 1 mill 1", "1 mill 1, 1 dairy 2", "1 dairy 2, 2 bakery 1", "2 dairy 2, 2 bakery 1",
                   "1 florist 3, 1 dairy 2", "1 florist 3, 1 dairy 2", "1 mill 1, 2 florist 3", "2 dairy 2, 1 florist 3", "1 dairy 2, 2 mill 1",
                   "1 juicery 4, 1 florist 3", "2 florist 3, 1 juicery 4", "1 juicery 4, 1 florist 3", "1 juicery 4, 1 mill 4", "2 florist 3, 2 mill 4"]
PORTIONS = [1, 3, 7, 15, 32, 66]     # by the building's level
FULL_AFTER = 4                       # hours, as long as an absence earns something
MERGE_PRICE, MERGE_STEP = 10, 3
FIRST_GEMS = [0, 0, 0, 3, 5, 10]     # for the first building of a kind that reaches the level by a merge
FILM_SAVES = [100, 100, 50, 50, 50, 50]  # percent of the price of a merge, by the level of the two
LAND_PRICE, LAND_STEP = 25, 1.29    # of the first piece of land, and each further one: the last ones are for the last region
# What the chest on each holds, from the cheapest on: always something to build there, so that no land is bought to lie idle.
# Who merges all that he can has about as many buildings as pieces of land.
LAND_CHESTS = ["dairy 1", "juicery 1", "dairy 1", "mill 1", "florist 2", "juicery 2", "bakery 2", "mill 2",
               "florist 3", "bakery 3", "dairy 3", "juicery 3", "mill 4", "mill 4", "florist 4", "mill 4",
               "florist 5", "dairy 5", "bakery 5", "juicery 5", "dairy 6", "florist 6", "bakery 6", "bakery 6"]
OPEN_LAND = [(0, 0), (1, 0), (1, 1)]  # these, like the edges of the map, are also in MetaController
NO_LAND = [(0, 1)]

# Quests of the map, one of each group at a time: what, its factor (times, levels or seconds of income), kind of building
QUESTS_FROM = 3  # the level on which they begin, together with the land and the shop
MAP_QUESTS = [
    [("MergeAnyBuildings", 1), ("OpenNewBuilding", 1, "bakery"), ("LevelUpAnyBuilding", 1), ("MergeBuildings", 2, "mill"), ("MergeAnyBuildings", 3),
     ("LevelUpBuilding", 1, "dairy"), ("OpenNewBuilding", 1, "florist"), ("MergeBuildings", 2, "juicery")],
    [("OpenTerritory", 1), ("OpenTerritoryWithChest", 1), ("OpenTerritory", 2), ("OpenTerritoryWithChest", 2), ("OpenTerritory", 3)],
    [("CollectMetaSoft", 600), ("CompleteFarmLevel", 1), ("ReachMetaSoft", 900), ("CompleteFarmLevel", 1), ("CollectMetaSoft", 1800)],
]
# Each of them gives the next prize. They grow as the map does: a player ends about two with every level of the farm.
PRIZE_ROUNDS = 8
PRIZE_BOOSTERS = ["TimeSkip", "InstantTruck", "InstantConveyor", "Price"]
PRIZE_TOKENS, PRIZE_STEP = 30, 2.8   # in the first round, and each further one
FREE_CHEST = [(40, dict(booster="TimeSkip")), (25, dict(hard=2)), (20, dict(buildings="1 dairy 2")), (15, dict(booster="InstantTruck"))]


def map_prizes():
    for turn in range(PRIZE_ROUNDS):
        tokens, level = PRIZE_TOKENS * PRIZE_STEP ** min(turn, 5), min(turn + 1, len(PORTIONS))
        yield from (reward(meta=whole(tokens)), reward(hard=2 + turn), reward(buildings=f"1 mill {level}"), reward(meta=whole(1.65 * tokens)),
                    reward(booster=PRIZE_BOOSTERS[turn % len(PRIZE_BOOSTERS)]), reward(buildings=f"1 dairy {level}"), reward(hard=3 + turn))


def map_quests():
    out = [f'  <quests max_simul_quests="{len(MAP_QUESTS)}" min_level="{QUESTS_FROM}">']
    for group in MAP_QUESTS:
        out.append("    <group>")
        for kind, k, *building in group:
            more = f' building_type="{building[0]}"' if building else ""
            if kind.startswith("LevelUp"): more += ' building_count="1"'
            out.append(f'      <quest type="{kind}" k="{k}"{more}/>')
        out.append("    </group>")
    return out + ["    <rewards>", *("      " + each for each in map_prizes()), "    </rewards>", "  </quests>"]


def map_rules():
    lines = ["<root>", '  <common_info start_open_places="3"/>', "  <zones>"]
    land = [(x, y) for x in range(7) for y in range(-1, 3) if (x, y) not in OPEN_LAND + NO_LAND]
    land.sort(key=lambda cell: (abs(cell[0] - 1) + abs(cell[1]), cell))
    for i, ((x, y), building) in enumerate(zip(land, LAND_CHESTS, strict=True)):
        chest = reward(hard=0 if i % 3 else 5 + i, buildings="1 " + building)
        lines.append(f'    <zone x="{x}" y="{y}" open_price="{whole(LAND_PRICE * LAND_STEP ** i)}" layer="1">{chest}</zone>')
    lines += ["  </zones>", "  <objects>"]
    for building, period in BUILDINGS.items():
        lines += [f'    <object type="{building}" price="0">', "      <levels>"]
        for level, portion in enumerate(PORTIONS):
            lines.append(f'        <level max_currency="{portion * FULL_AFTER * 3600 // period}" min_currency="{portion}" productivity="{portion}" '
                         f'production_period="{period}s" merge_price="{whole(MERGE_PRICE * MERGE_STEP ** level)}" ad_discount="{FILM_SAVES[level]}" sound_id="place_building"/>')
        lines += ["      </levels>", "    </object>"]
    lines += ["  </objects>", "  <merge_rewards>"]
    for building in BUILDINGS:
        lines.append(f'    <field type="{building}">{"".join(reward(hard=gems) for gems in FIRST_GEMS)}</field>')
    return lines + ["  </merge_rewards>",
                    '  <boosters_locks income_level="1" delivery_level="1" price_level="1" level_skip_level="1" quest_skip_level="1"',
                    '                  time_skip_level="1" instant_conveyor_level="1" instant_truck_level="1"/>',
                    *map_quests(), '  <free_chest duration="1h">', *(f'    <result chance="{chance}">{reward(**given)}</result>' for chance, given in FREE_CHEST),
                    "  </free_chest>", "</root>"]


def sparrow():
    return f"""<root>
  <version value="1"/>
  <sparrow start_level_sparrow="{SPARROW_AFTER + 1}" min_timer="5m" max_timer="10m" sparrow_sitting_time="20s">
    <meta_soft_reward chance="100" min_meta_soft="50" max_meta_soft="250"/>
    <soft_reward chance="0" min_soft="100" max_soft="500"/>
  </sparrow>
</root>""".splitlines()


def documents():
    for name, lines in (("Balance/FarmConfig", farm()), ("Main/RobotsConfig", robots()), ("Main/DefsConfig", rules()),
                        ("Main/SparrowConfig", sparrow()), ("Meta/MetaConfig", map_rules())):
        yield (os.path.join(CONTENT, "resources/Configs", name + ".xml"),
               "\n".join(["<!-- Written by tools/balance/levels.py: change its tables, and run it. -->", *lines, ""]))


def main():
    for path, text in documents():
        with open(path, "w") as file: file.write(text)


def check():
    for path, text in documents():
        with open(path) as file:
            if file.read() != text: sys.exit(f"{os.path.relpath(path)} was changed by hand, or levels.py has not been run.")


if __name__ == "__main__":
    if sys.argv[1:] == ["--check"]: check()
    elif sys.argv[1:]: sys.exit(__doc__)
    else: main()
